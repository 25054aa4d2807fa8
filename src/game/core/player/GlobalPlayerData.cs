/*
 * Keeps the player's record as mostly public fields for his save file, with methods for values
 * that have a floor or listeners. The update methods for hints, auto-assemble points, quality,
 * post-processing and gearbox store first and then raise their event, so a listener that reads the
 * record sees the new value. Writing such a field directly tells nobody. Energy, basketball points
 * and experience change without an event here. Daily rewards and coupons may be null, so they are
 * reached through getters that create them.
 */
using Newtonsoft.Json;

namespace Kestrum;

public delegate void UpdatedFloatValueDelegate(float prevValue, float newValue);

/// <summary>Everything about the player himself: what he owns, how he likes the game, what he has seen. The names are those in his file.</summary>
[Authored, SavedAs("Kestrum.CoreData.GlobalPlayerData")]
public sealed class GlobalPlayerData
{
    public ECarID carId;

    /// <summary>Changed only by the <see cref="Purse"/>.</summary>
    public float moneyAmount;
    public int playerEnergyPoints, playerEnergyBits;
    public float moveSpeedMultiplier = 1, rotationSpeedMultiplier = 1;
    public string? AuthID;
    public ESignInStatus authStatus;
    public string? playerName;
    public int avatarIndex;

    /// <summary>Of the game that last started with this record; older ones are brought up to date.</summary>
    public int gameVersion;
    public int playerLevel;
    public float playerExp, hintPoints, autoAssemblePoints;
    public ELanguage language;
    public EQuality quality;
    public bool postProcessEnabled, useGearbox;
    public Quorv_Settings.MobileController raceControlsType;
    public bool soundOn = true, musicOn = true, voicesOn = true;
    public float soundVolume = 1, musicVolume = 1, carSoundsVolume = 1, carMusicVolume = 1;
    public LastMenuScreen lastMenuScreen;
    public bool firstLaunchHappened, audioFormConsent, formConsent2;
    public DateTimeData? lastTimeEntered, lastTimeCloudSaved;
    public DateTimeData lastTimeEnergyAdded = DateTimeData.FromNow();
    public DateTimeData? lastTimeSocialsClicked;
    public TutorialData tutorialData = new();
    public DailyRewardsAllSaveData? dailyRewardsAllSaveData = new();
    public CouponsAllSaveData? couponsAllSaveData;
    public CarMusicSaves musicSaves = new();
    public int playerBasketballPoints, numberPlatesMade;
    public NumberPlateInProgress numberPlateInProgress = new();

    /// <summary>Made and paid for, and on no car: in his hand, or lying about.</summary>
    public readonly List<CarNumberPlateData> looseNumberPlates = [];
    public readonly List<StrobeData> looseLights = [];
    public readonly List<MultisocketPartData> looseSpeakers = [];
    public float beginnerPlayTimeElapsed;
    public bool didUseTutorHint, assemblingAutoAimDisabled, didTakePresent2025, isRealtimeLight, disableOutlines, disableLookAtName;
    public DateTimeData rewardBtnDate = DateTimeData.FromNow();
    public int takenRewardsFromMenuAdBtn, daysPlayed;

    /// <summary>Seconds until the first sponsor card may come by itself.</summary>
    public float adsFreeTime;

    /// <summary>What the player calls the people of the town, by their uid.</summary>
    [JsonProperty] readonly Dictionary<string, string> npcRenames = [];

    public event UpdatedFloatValueDelegate? OnAutoassemblePointsUpdated, OnHintPointsUpdated;
    public event Action<EQuality>? OnQualityUpdated;
    public event Action<bool>? OnPostProcessStateChanged, OnGearboxUseStateChanged, OnRealtimeLightsUpdated;

    /// <summary>
    /// The player's wish and High quality must both hold. A lower quality leaves the wish stored,
    /// so the lights return with High.
    /// </summary>
    public bool ShowRealTimeLights => isRealtimeLight && quality == EQuality.High;
    public float MoveSpeedModifier => moveSpeedMultiplier;
    public float RotationSpeedModifier => rotationSpeedMultiplier;

    /// <summary>
    /// Json.NET finds this method by its name, "ShouldSerialize" plus the exact field name, and
    /// leaves an empty list out of the file. Renaming the field alone would silently end that.
    /// </summary>
    public bool ShouldSerializelooseLights() => looseLights.Count > 0;
    public bool ShouldSerializelooseSpeakers() => looseSpeakers.Count > 0;

    /// <summary>The level grows with it.</summary>
    public void AddExperience(float added)
    {
        playerExp += added;
        // The cast drops the fraction: 2500 experience at 1000 a level gives level 2. Taking the
        // greater value means a negative amount lowers the experience but not the level.
        playerLevel = Math.Max(playerLevel, (int)(playerExp / GameConfig.ExpToGainLevel));
    }

    /// <summary>
    /// The floor is zero: with 3 points, adding -5 leaves 0. What comes back is the new total, not
    /// the amount really taken.
    /// </summary>
    public int AddEnergy(int added) => playerEnergyPoints = Math.Max(playerEnergyPoints + added, 0);
    public void UpdateEnergy(int newValue) => playerEnergyPoints = Math.Max(newValue, 0);

    public int AddBasketballPoints(int added) => playerBasketballPoints = Math.Max(playerBasketballPoints + added, 0);
    public void UpdateBasketballPoints(int newValue) => playerBasketballPoints = Math.Max(newValue, 0);

    public float AddHints(float added)
    {
        UpdateHints(hintPoints + added);
        return hintPoints;
    }

    public void UpdateHints(float value)
    {
        // Read before the write, since listeners get both values. They hear the clamped result:
        // going from 2 to -1 reports 2 and 0. The event comes even when nothing changed.
        float old = hintPoints;
        hintPoints = MathF.Max(value, 0);
        OnHintPointsUpdated?.Invoke(old, hintPoints);
    }

    public float AddAutoAssemblePoints(float added) => UpdateAutoAssemblePoints(autoAssemblePoints + added);

    public float UpdateAutoAssemblePoints(float value)
    {
        float old = autoAssemblePoints;
        autoAssemblePoints = MathF.Max(value, 0);
        OnAutoassemblePointsUpdated?.Invoke(old, autoAssemblePoints);
        return autoAssemblePoints;
    }

    public void UpdateQuality(EQuality quality)
    {
        // Must be taken before quality is stored, because the property depends on it. With the
        // lights wished for, leaving High tells listeners false, while a change between two other
        // qualities tells them nothing about lights.
        bool hadLights = ShowRealTimeLights;
        this.quality = quality;
        OnQualityUpdated?.Invoke(quality);
        if (ShowRealTimeLights != hadLights) OnRealtimeLightsUpdated?.Invoke(ShowRealTimeLights);
    }

    public void SetPostProcessState(bool isOn)
    {
        postProcessEnabled = isOn;
        OnPostProcessStateChanged?.Invoke(isOn);
    }

    public void SetGearboxState(bool isManual)
    {
        useGearbox = isManual;
        OnGearboxUseStateChanged?.Invoke(isManual);
    }

    public bool GearboxEnabled() => useGearbox;

    /// <summary>
    /// The new object is stored as well as returned, so changes to it belong to the record and
    /// later calls give the same one.
    /// </summary>
    public DailyRewardsAllSaveData GetDailyRewardsSaves() => dailyRewardsAllSaveData ??= new DailyRewardsAllSaveData();
    public CouponsAllSaveData GetCouponsAllSaves() => couponsAllSaveData ??= new CouponsAllSaveData();

    /// <summary>
    /// Null when the player has not renamed this person.
    /// </summary>
    public string? GetNpcCustomName(string uid) => npcRenames.GetValueOrDefault(uid);
    public void SetNpcCustomName(string uid, string name) => npcRenames[uid] = name;

    public string AsString() =>
        $"PlayerData: \nCarId: {carId}\nMoneyAmount: {moneyAmount}\nEnergy {playerEnergyPoints}\n"
        + $"PlayerLevel: {playerLevel}\nPlayerExp: {playerExp}\nfirstLaunchHappened: {firstLaunchHappened}\n";
}

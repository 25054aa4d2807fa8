namespace Kestrum;

/// <summary>The numbers by which the game is tuned. They stand in content/config/game.jsonc.</summary>
public sealed class GameConfig : Asset, IChecked
{
    public const int EnergyPointsCost = 1, FLUID_CAP_LAYER = (int)Layer.FluidCap, MaxEnergyPoints = 10;
    public const float ExpToGainLevel = 1000, ResolutionLow = 0.4f, ResolutionMid = 0.6f, ResolutionHigh = 1;
    public const ECarID ID_Tutor_Car_Assemble = ECarID.Clerk;

    // For those who build the game.
    [Authored("testsAds")] public bool TESTS_ADS;
    [Authored("useCheatsBuild")] public bool USE_CHEATS_BUILD;
    [Authored("assistantDoesAllCar")] public bool ASSISTANT_DO_ALL_CAR;
    [Authored("useFakeAd")] public bool USE_FAKE_AD;
    [Authored("disableAds")] public bool DISABLE_ADS;
    public int assistantHelpPartsCount = 5;
    public float snowmanPresentAmount = 100000;

    // Sponsor cards that come by themselves, in seconds.
    public float minInterTimeoutLoading = 60, intersDelaySeconds = 600, playerIdleTime = 30, minTimeBetweenAdBreaks = 30;

    // What sponsors pay.
    public List<int> adBreakRewardsByLevel = [1500, 2500, 3500, 4500, 5500, 6500, 7500, 8500, 9500, 10500];
    public float moneyForAdsInMenuButton = 44000, moneyRewardForSocials = 5000;
    /// <summary>The share that a tuning part is cheaper after a sponsor card.</summary>
    public float bodykitsAdsDiscount = 0.5f;
    public float fakeAdsDuration = 3;
    public int hintsForAdAmount = 1, energyForAds = 2;
    public float fuelForAdsAtGasStationPercent = 1;

    // Prices.
    public int proWheelsCost = 5000, numberPlateCost = 20000, strobeLightCost = 50000, strobeDuplicationCost = 25000, carPaintCost = 5000;
    public int burnoutPaintCost = 5000, strobeLightColorCost = 5000, windowTintCost = 10000, carLightsPaintCost = 5000;
    public int musicDoorDynamicPrice = 500, textVinylPrice = 5000;

    // Limits and energy.
    public int strobeLightsLimitPerCar = 10, numberPlatesLimit = 2;
    public bool alwaysSkipRaceTutorial, alwaysSkipAssemblingTutorial;
    public float energyDepletionSecondsPerPoint = 300, energyPointRestoreTimeSec = 30;
    public float vinylLerpSpeed = 0.1f;
    public Material? vinylsMaterial;

    // Walking: the player sets his own speeds between these.
    public float timeToStartRunning = 1;
    public float moveSpeedMultiplierMin = 0.5f, moveSpeedMultiplierMax = 2, rotationSpeedMultiplierMin = 0.5f, rotationSpeedMultiplierMax = 2;

    // Camera.
    public float nearClipPlaneClose = 0.02f, nearClipPlaneFar = 0.1f, CarZoomSpeed = 1;

    // Quests.
    public int allquestsCompletedReward, CompleteQuestsUpTo;
    public List<string> CompetedQuestForDbg = [];
    public List<Color> npcColorTalk = [], npcColorTakeQ = [], npcColorSubmitQ = [];

    // Things and liquids. Times are in seconds, from full to empty.
    public int MaxHits = 10;
    public float minimalVelocityForHit = 5;
    public LayerMask canisterMask, groundMask, propThrowGroundMask;
    public float canisterCapRotSpeed = 0.5f, liquidFillWarningPercent = 0.7f, liquidFillDangerPercent = 0.95f;
    public float batteryTimerSpeedCarOff = 600;
    public float fuelTankTime = 6000, oilTankTime = 6000, antifreeTankTime = 6000, washingFluidTankTime = 6000;

    /// <summary>Seconds until the battery is full, by the charger and by the car's own engine.</summary>
    public float batteryChargeTime = 300, batteryTimerSpeedCarOn = 1200;

    // Placing loose parts. Pairs are least and greatest, or half the size of a box.
    public float strobeMoveSens = 2, strobeZSens = 0.5f, speakersMoveSens = 1;
    public float carPartMoveSens = 1, carPartScaleSens = 1, carPartRotSens = 1, carPartDepthSens = 1;
    public Vector3 carPartMoveCameraOffset;
    public Vector2 carPartZMinMax = new(-0.25f, 0.25f), carPartScaleMinMax = new(0.5f, 1.5f), carPartMoveLimitsBox = new(0.2f, 0.2f);
    public Vector2 speakerZMinMax = new(-0.5f, 0.5f), speakerMoveLimitsBox = new(0.4f, 0.4f), speakerScaleMinMax = new(0.65f, 3);
    public Vector2 plateMoveLimitsBox = new(0.6f, 0.4f), strobeZMinMax = new(-1, 0), strobeMoveLimitBox = new(1, 2.5f);

    // What the player looks at.
    public float raycastMaxDistance = 5;
    public LayerMask raycastMask, raycastBlockingMask;

    // The player on foot, in meters, seconds and degrees.
    public float moveSpeed = 2.4f, CrouchMoveSpeedMultiplier = 0.5f, CrouchHeightMutiplier = 0.5f, CrouchEnterTime = 0.5f;
    public float CharacterHeight = 1.75f, CharacterHeightCrouch = 1;
    public float LookRotationSensitivity = 1, LookRotationSensitivityMax = 1, LookSensitivityGainTime = 1, SmoothRotation = 5;
    public float TopAngleClamp = 89, BottomAngleClamp = -89;
    public float ThrowPower = 2, ThrowAngle = 20, InteractDistance = 3;

    // Vinyls.
    public float moveDecalsSens = 1, rotDecalsSens = 1, scaleDecalSens = 1, decalDepthSens = 0.1f;
    public float decalScaleMin = 0.1f, decalScaleMax = 2, decalDepthMin = 0.15f, decalDepthMax = 1;
    public Vector2 glowEffectSizeMinMax = new(1, 2), glowEffectStrMinMax = new(1, 2);

    public int GetCountToInstallByAssistant() => ASSISTANT_DO_ALL_CAR ? 200 : assistantHelpPartsCount;

    void IChecked.Check(Complaints complaints)
    {
        if (moveSpeed <= 0) complaints.Add(nameof(moveSpeed), "nobody can walk at this speed; give meters a second");
        if (CharacterHeightCrouch >= CharacterHeight) complaints.Add("characterHeightCrouch", "crouching must make the player smaller");
        if (adBreakRewardsByLevel.Count == 0) complaints.Add(nameof(adBreakRewardsByLevel), "give at least one amount");
    }
}

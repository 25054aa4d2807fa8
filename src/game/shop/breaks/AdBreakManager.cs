/*
 * Decides each frame whether a sponsor may make an offer, and gives the player what was offered
 * once he has listened. EveryFrame either lets a standing offer wait in AdBreakUI or feeds
 * AdBreakTimers, and calls ShowPeriodic when they say it is time. ShowPeriodic picks the gift with
 * ChooseFor and passes the UI a callback; accepting runs it, it asks the sponsor, and
 * GiveNormalReward follows. Bought silence and ad-free time hold back the timers, not an offer
 * that already stands.
 */
namespace Kestrum;

/// <summary>Now and then a sponsor comes by himself, with something the player can use. Who has paid for silence has it.</summary>
public sealed class AdBreakManager : Component, IEveryFrame
{
    const int PARTS_TO_INSTALL = 3;
    /// <summary>
    /// All on a scale from 0 to 1: what a refill adds, the level up to which one is offered, and
    /// the progress from which a car counts as finished.
    /// </summary>
    const float Refill = 0.5f, Low = 0.5f, NearlyDone = 0.9f;

    public AdBreakUI ui = null!;

    /// <summary>
    /// Made in EveryFrame once the game is ready, since the delays come from the world's economy;
    /// until then a reset does nothing.
    /// </summary>
    AdBreakTimers? timers;
    /// <summary>
    /// Whether the last offer made with a car at hand was parts; this is what makes parts and money
    /// alternate.
    /// </summary>
    bool broughtParts;

    public static AdBreakManager? Instance { get; private set; }

    [Handed] readonly GameWorld world = null!;

    public void ResetPeriodicTimer() => timers?.ResetPeriodicTimer();

    /// <summary>The least of what a finished car uses up; an unfinished one gets parts and money in turn.</summary>
    public static AdBreakRewardType ChooseFor(CarData? car, bool broughtParts)
    {
        if (car == null) return AdBreakRewardType.DefaultMoney;
        if (car.progress < NearlyDone) return broughtParts ? AdBreakRewardType.DefaultMoney : AdBreakRewardType.AssembleNextParts;
        (float Amount, AdBreakRewardType Type) least = (car.liquidFuel.amount01, AdBreakRewardType.Fuel);
        // Strictly less, so on a tie the earlier entry stays, with fuel first. Fuel 0.4, oil 0.3
        // and battery 0.3 give oil.
        foreach ((float amount, AdBreakRewardType type) in new[]
        {
            (car.liquidOil.amount01, AdBreakRewardType.Oil), (car.liquidWashingFluid.amount01, AdBreakRewardType.WashingFluid),
            (car.liquidAntifreeze.amount01, AdBreakRewardType.AntiFreeze), (car.batteryCharge, AdBreakRewardType.Battery),
        })
            if (amount < least.Amount)
                least = (amount, type);
        // A least amount of exactly 0.5 still earns a refill; above it nothing is short, and money
        // is offered.
        return least.Amount > Low ? AdBreakRewardType.DefaultMoney : least.Type;
    }

    public void ShowPeriodic()
    {
        ResetPeriodicTimer();
        CarView? car = WorldState.GameMode == EGameMode.Assembling ? world.GetPlayerCar() : null;
        AdBreakRewardType reward = ChooseFor(car?.Assembler?.Container.carData, broughtParts);
        // Left alone without a car, so a money offer in the menu does not upset the turn of parts
        // and money.
        if (car != null) broughtParts = reward == AdBreakRewardType.AssembleNextParts;
        List<int> pays = world.economy.adBreakRewardsByLevel;
        // The level keeps growing past the end of the list, and the last entry then goes on
        // paying: with three entries, level 5 reads index 2. The list needs at least one entry, or
        // Clamp throws.
        int money = pays[Math.Clamp(WorldState.AdBreakRewardLevel, 0, pays.Count - 1)];
        // Gift, sum and car are fixed when the offer is made, but the car's data is looked up
        // again when the sponsor is done.
        ui.Show(reward, money, () => Sponsors.Ask("ad_break", () => GiveNormalReward(reward, money, car, car?.Assembler?.Container.carData)));
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (world?.gameInit is not { IsDone: true } run) return;
        float real = Stage.Clock.RealFrameSeconds;
        // While an offer stands, neither the timers nor the ad-free time run on.
        if (ui.IsWaiting)
        {
            ui.Wait(real, IsFree());
            return;
        }
        if (!run.HasAdBreaks) return;
        GlobalPlayerData player = world.Data.gpd;
        // Counted in real seconds and stopped at 0.
        player.adsFreeTime = Math.Max(player.adsFreeTime - real, 0);
        if (!Sponsors.AreKnown || world.Data.bonusData.NoAdsPlus || player.adsFreeTime > 0) return;
        timers ??= new AdBreakTimers(world.economy.intersDelaySeconds, world.economy.playerIdleTime);
        // Sponsors who are not ready count like a busy player: the idle time starts again and the
        // elapsed time is held just short of due.
        if (timers.Pass(real, IsFree() && Sponsors.OfferThemselves && Sponsors.HaveTime, Stage.Input.IsUsed)) ShowPeriodic();
    }

    protected override void OnCreated()
    {
        Instance = this;
        AdsManager.CardShown += ResetPeriodicTimer;
    }

    /// <summary>
    /// The event is static and would otherwise hold on to this component after its end.
    /// </summary>
    protected override void OnDestroyed() => AdsManager.CardShown -= ResetPeriodicTimer;

    /// <summary>On foot with empty hands, or at home in front of the menu.</summary>
    bool IsFree()
    {
        if (WorldState.UIInputBlocked || WorldState.IsDialogue || WorldState.IsSceneLoading || Stage.Current.Clock.TimeScale == 0) return false;
        return WorldState.GameMode switch
        {
            EGameMode.Menu => world.sm?.GetCurrentState is StateGarageMenu,
            EGameMode.Assembling => world.player is { } player && !player.state.flags.IsInCar && !player.state.HoldsSomething() && world.attention?.IsFree() == true,
            _ => false,
        };
    }

    /// <summary>False when there is no car to fit his parts to; all else is the car's wherever it stands.</summary>
    bool GiveNormalReward(AdBreakRewardType type, int money, CarView? car, CarData? data)
    {
        ResetPeriodicTimer();
        if (type == AdBreakRewardType.DefaultMoney)
        {
            // Raised when the money is given, not when it is offered, so an ignored offer leaves
            // the next sum as it was.
            WorldState.AdBreakRewardLevel++;
            new Reward { money = money }.Give(world, RLM.Translate("money_card"));
            return true;
        }
        if (type == AdBreakRewardType.AssembleNextParts)
        {
            // The car may have gone between the offer and the end of the sponsor's talk, so it is
            // checked again here.
            if (!car.IsAlive() || world.assistantAI is not { } benno) return false;
            benno.StartWorking(PARTS_TO_INSTALL);
            return true;
        }
        if (data == null) return false;
        switch (type)
        {
            case AdBreakRewardType.Fuel: Fill(data.liquidFuel); break;
            case AdBreakRewardType.Oil: Fill(data.liquidOil); break;
            case AdBreakRewardType.WashingFluid: Fill(data.liquidWashingFluid); break;
            case AdBreakRewardType.AntiFreeze: Fill(data.liquidAntifreeze); break;
            case AdBreakRewardType.Battery: data.batteryCharge = Math.Min(data.batteryCharge + Refill, 1); break;
        }
        return true;

        // Capped at full: 0.3 becomes 0.8, and 0.7 becomes 1.
        static void Fill(CarLiquidData liquid) => liquid.amount01 = Math.Min(liquid.amount01 + Refill, 1);
    }
}

/// <summary>
/// Calls ShowPeriodic past the timers and past bought silence; the note itself still stays hidden
/// until IsFree holds.
/// </summary>
[Cheats("Online", "sponsor")]
static class SponsorCheats
{
    /// <summary>Instead of waiting for twenty minutes.</summary>
    [Happens] public static void SponsorAtTheDoor() => AdBreakManager.Instance!.ShowPeriodic();

    /// <summary>Instead of waiting for an hour until one offers something by himself again.</summary>
    [Happens] public static void SponsorsComeBack() => AdsManager.instance?.ComeBack();
}

namespace Kestrum;

/// <summary>
/// What the player can ask for while he builds: marks on all parts that fit now and on the places of the next ones, and the whole car
/// in one evening, by Benno. Who has none left is helped by a sponsor, or finds them in the shop.
/// </summary>
public sealed class HintsManager : Component, IEveryFrame
{
    /// <summary>So many glow, with their places; all others that fit are only outlined thinly, for a room full of them would show nothing.</summary>
    const int BrightAtOnce = 3;

    /// <summary>To read what is written on the door.</summary>
    const float DoorIsShut = 4.5f, SecondsToRead = 5;

    public HintConfig config = null!;

    [Authored] Template evening = null!;

    Routine? _working;
    LoadingCurtain? door;
    CarAssembler? assembler;
    PlayerState playerState = null!;
    readonly List<MainCarPart> marked = new(32);
    bool isShown;

    [NotAuthored] public bool IsHintActive { get; private set; }

    /// <summary>The car is putting itself together.</summary>
    [NotAuthored] public bool IsAssembling { get; private set; }

    /// <summary>Of the running hint, 0 to 1.</summary>
    [NotAuthored] public float HintTimeProgress { get; private set; }

    public int HintPoints => (int)Gpd.hintPoints;
    public int AutoAssemblePoints => (int)Gpd.autoAssemblePoints;

    /// <summary>Benno does all that is left, whenever he is told. Nobody spends that on a single part for a car that is whole.</summary>
    public bool HasWholeCar => assembler is { Container.progress.Value: < 1 } && (IsInfiniteAssemble || AutoAssemblePoints > 0);
    public bool IsInfiniteAssemble => world.Data.bonusData.HasInfiniteAutoAssemble;

    [Handed] readonly GameWorld world = null!;
    GlobalPlayerData Gpd => world.Data.gpd;

    public void Init(CarAssembler assembler, PlayerState state)
    {
        (this.assembler, playerState) = (assembler, state);
        assembler.Container.OnCarPartInstalled += MarkAgain;
        assembler.Container.OnCarPartRemoved += MarkAgain;
        assembler.Container.OnStateUpdated += ReadCommandsAgain;
    }

    public bool IsCarComplete => assembler is not { Container.IsDone: false };
    /// <summary>On a finished car nothing is left to help with.</summary>
    public bool CanHelp => !IsCarComplete && !IsAssembling;
    public bool CanUseHint() => !IsCarComplete && !IsHintActive && !IsAssembling && (IsInfiniteAssemble || HintPoints >= 1);

    /// <summary>True when the hint began.</summary>
    public bool UseHint()
    {
        if (!CanUseHint()) return false;
        LaunchHints();
        return true;
    }

    public bool CanUseAutoAssemble() => HasWholeCar && !IsAssembling;

    /// <summary>True when it began.</summary>
    public bool TryUseAutoAssemble()
    {
        if (!CanUseAutoAssemble()) return false;
        world.player?.Seat.TryStopEngine();
        LaunchAutoAssemble();
        return true;
    }

    /// <summary>For who has no hints left.</summary>
    public void AskForMore()
    {
        if (Sponsors.OfferThemselves) Sponsors.Ask("get_hints", new Reward { hints = config.hintsForSponsor });
        else HeroUtils.EnterShopState(world.sm, EShopPage.Hints);
    }

    public AssemblingHelpSystem? Guide => world.assemblingScene?.help;

    /// <summary>Once in a life.</summary>
    /// <param name="key">What asks for the way.</param>
    public void TellOfOwnWay(string key)
    {
        List<string> heard = world.ds.GetOrLoad<WorkshopSaves>().heard;
        if (heard.Contains("own_way") || Benno == null || !world.IsPlayerFree || PlayerMessages.Self?.IsAvailable() == false) return;
        heard.Add("own_way");
        Benno.Object.Get<NpcController>()!.Call(RLM.TranslateInsert("own_way", key), SecondsToRead);
    }

    public AssistantAI? Benno => world.assistantAI;
    public bool CanCallBenno => Benno is { MayBeCalled: true };

    public void CallBenno()
    {
        if (CanHelp) Benno?.LendAHand();
    }

    public void LaunchHints()
    {
        if (!IsInfiniteAssemble) Gpd.AddHints(-1);
        CarData car = assembler!.Container.carData;
        if (!car.assembledFirstTime) car.hintsUsedToAssemble++;
        world.happenings.Tell(What.HintUsed, car.id.ToString());
        _working?.Stop();
        _working = StartRoutine(Hinting());
        SoundManager.Inst?.Play(world.audioClipsDb.hint, loop: false);
    }

    public void LaunchAutoAssemble()
    {
        if (!IsInfiniteAssemble) Gpd.AddAutoAssemblePoints(-1);
        _working?.Stop();
        TurnOffHint();
        PlayerMessages.Self?.ClearQueueAndView(); // what was still to be said about building
        world.assistantAI?.StopIfWorking();
        if (world.player?.Hands.ForceDropCarPart() is { } dropped) assembler!.OnResetHeldPart(dropped);
        CarData car = assembler!.Container.carData;
        if (!car.assembledFirstTime) car.autoAssembledUsedToAssemble++;
        world.happenings.Tell(What.AutoAssembleUsed, car.id.ToString());
        _working = StartRoutine(Assembling());
    }

    public void TurnOffHint() => IsHintActive = isShown = Show(false);

    /// <summary>Whoever has a part in his hands sees its place already, at his bolts he wants to see those, and at the wheel the road.</summary>
    public void EveryFrame(float seconds)
    {
        bool isWanted = IsHintActive && playerState is { HeldPart: null, flags.IsInCar: false } && world.player?.DoRaycast == true;
        if (isWanted != isShown) isShown = Show(isWanted);
    }

    public bool Marks(MainCarPart part) => marked.Contains(part);

    protected override void OnDisabled()
    {
        // Whatever ended it, nobody stays locked out.
        if (IsAssembling) Release();
        if (assembler == null) return;
        assembler.Container.OnCarPartInstalled -= MarkAgain;
        assembler.Container.OnCarPartRemoved -= MarkAgain;
        assembler.Container.OnStateUpdated -= ReadCommandsAgain;
    }

    /// <summary>What was fitted or tightened for him may be the very part he looks at.</summary>
    void ReadCommandsAgain() => playerState.forceDefineCommands = true;

    void MarkAgain(string placeId)
    {
        if (isShown) Show(true);
    }

    bool Show(bool shown)
    {
        foreach (MainCarPart part in marked)
        {
            if (!part.IsAlive()) continue;
            // Also what he has just taken up, or it would glow for ever once he puts it down.
            if (!part.Flags.IsInstalled) part.DisableHinted();
            if (!part.Flags.IsHeld) part.ghost.TurnOff(toggleOriginal: false);
        }
        marked.Clear();
        if (!shown) return false;
        foreach (string place in assembler!.Container.WholeSequenceOfParts)
        {
            if (assembler.GetCurrentPart(place) is not { Object.Active: true, Flags: { IsInstalled: false, IsHeld: false, IsMusic: false } } part || assembler.Rules.IsPossibleToInstall(part.ID) != CarAssembler.POSSIBLE_TO_INSTALL) continue;
            if (marked.Count < BrightAtOnce || part == assembler.Container.nextPartToAssemble)
            {
                part.Hint();
                part.ghost.ShowPossible(toggleOriginal: false);
            }
            else part.HintAs(world.highlightConfig.AlsoPossible);
            marked.Add(part);
        }
        return true;
    }

    IEnumerator<Wait> Hinting()
    {
        IsHintActive = true;
        HintTimeProgress = 0;
        for (float elapsed = 0; elapsed < config.duration; elapsed += Stage.Clock.RealFrameSeconds)
        {
            HintTimeProgress = elapsed / config.duration;
            yield return Wait.Frame;
        }
        TurnOffHint();
    }

    IEnumerator<Wait> Assembling()
    {
        IsAssembling = true;
        WorldState.Block(this, EBlocked.Interaction | EBlocked.Buttons);
        yield return Wait.Frame;
        // It is the work of a friend, and nobody stands beside him with a watch: when the door rises again, it has become late.
        door = evening.Spawn<LoadingCurtain>()!;
        double from = Stage.Clock.Seconds;
        bool isShut = false;
        door.CloseCurtains(() => isShut = true);
        while (!isShut) yield return Wait.Frame;
        yield return Wait.For(assembler!.WholeCar.AnimatedAssembleFull(config.autoAssembleNextDelay, config.autoAssembleFlyTime));
        if (Stage.Scenes.FindFirst<DayTimes>() is { } sky)
        {
            Stage.Drawing.IsHidden = true;
            sky.Become(world.Data.statsData.light = sky.IsDark ? "night" : "dusk");
            Task seen = Stage.Drawing.Rehearse(static () => Task.CompletedTask, world.highlightConfig.WornLater);
            while (!seen.IsCompleted) yield return Wait.Frame;
            Stage.Drawing.IsHidden = false;
        }
        while (Stage.Clock.Seconds < from + DoorIsShut) yield return Wait.Frame;
        door.OpenCurtains(() => isShut = false);
        while (isShut) yield return Wait.Frame;
        // It was filled as well.
        for (ECarLiquidType type = ECarLiquidType.Fuel; type <= ECarLiquidType.WashingFluid; type++) assembler.CarView?.Tanks.GetTank(type)?.ResetState();
        Release();
    }

    void Release()
    {
        IsAssembling = false;
        if (door.IsAlive()) door.Object.Destroy();
        WorldState.LetGo(this);
    }
}

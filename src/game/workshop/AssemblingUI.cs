namespace Kestrum;

/// <summary>What is on the screen while the player walks about the workshop.</summary>
public sealed class AssemblingUI : Component, ILateFrame
{
    [Handed] readonly GameWorld world = null!;
    [Authored] LookAtTip tip = null!;
    [Authored] CommandsUISetter commands = null!;

    /// <summary>What it all hangs on; whoever drives needs to see the road.</summary>
    [Authored] SceneObject middle = null!;

    /// <summary>Over the things in the room: what to do with them, and in which order.</summary>
    [Authored] SceneObject marks = null!;

    /// <summary>At the borders: how the car comes along, and what helps.</summary>
    [Authored] SceneObject borders = null!, helpers = null!;

    /// <summary>Their keys go on working while nobody sees them.</summary>
    [Authored] CanvasGroup helpersGroup = null!;

    /// <summary>Who reads what Benno offers has not asked for anything else.</summary>
    [Authored] CanvasGroup hintGroup = null!;

    /// <summary>What he owns. He sees it at the wheel, too.</summary>
    [Authored] SceneObject corner = null!;
    [Authored] AssemblingProgressBar progressBar = null!;
    [Authored] StatsUIUpdater owned = null!;
    [Authored] AssemblingStatsUI stats = null!;
    [Authored] HintsBtnUI hintBtn = null!;
    [Authored] AutoAssembleBtnUI autoAssembleBtn = null!;
    [Authored] TwinButton twins = null!;
    [Authored] AssemblingHelpUI helpUI = null!;

    /// <summary>For a newcomer: the order of the parts, the button, and what makes a film of the end.</summary>
    public AssemblingSequenceUI sequence = null!;
    public TutorialHand hand = null!;
    public Rect mainButton = null!;

    /// <summary>How one walks and looks, until he holds something.</summary>
    public SceneObject firstSteps = null!;

    /// <summary>What the order is good for, while it is new to him.</summary>
    public SceneObject aboutNumbers = null!;
    public CinematicBordersUI film = null!;

    /// <summary>Whoever stands so long with empty hands, in seconds, looks for something that helps.</summary>
    const float StandsIdle = 2.5f;
    const float FadesBy = 5; // a second

    readonly Read progress = new(8), money = new(6), help = new(9);
    HintsManager? hints;
    float idleFor;
    bool isCustomersCar;

    /// <summary>Closes the roller door.</summary>
    [Authored] SceneObject gate = null!;

    /// <summary>As long as his first car does not drive, a newcomer has the car, what to do next and one notice to read. All else comes when it means something to him.</summary>
    bool IsNewcomer => world.mainCarView is { Assembler.CanDrive: false, carId: var car } && AssemblingTutorManager.IsWanted(world.Data.gpd, car);

    /// <summary>Somebody is about to say hello, and all there is to read comes after him.</summary>
    [NotAuthored] public bool AwaitsHello { get; set; }

    /// <summary>After the player has looked and chosen.</summary>
    public override int FrameOrder => 1050;

    public void Init(GameWorld world, string carName, CarAssemblingContainer container)
    {
        hints = world.assemblingScene!.hints;
        InitOwned(world);
        progressBar.Init(world, carName, container);
        if (container.progress.Value >= 1) progress.Know(CarData.PercentOf(container.progress.Value));
        if (container.view is { } car) stats.Init(car);
        if (world.assemblingScene.help is { } help) helpUI.Init(help);
        if (hints == null) return;
        this.help.Know(twins.News);
        hintBtn.Init(hints);
        autoAssembleBtn.Init(hints);
    }

    /// <summary>Nobody is rewarded for the progress of somebody else's car.</summary>
    public void InitForCustomer(GameWorld world, CarView car, Component guide, AssemblingHelpMarker marker)
    {
        isCustomersCar = true;
        InitOwned(world);
        stats.Init(car);
        helpUI.Init(guide, marker);
    }

    /// <summary>Away from home nobody builds: he has what he carries with him, and what his car has in it.</summary>
    public void InitForRoad(GameWorld world, CarView car)
    {
        InitOwned(world);
        stats.Init(car);
    }

    void InitOwned(GameWorld world)
    {
        owned.Init(world);
        money.Know((int)world.Data.gpd.moneyAmount);
    }

    public void OpenSettings() => world.sm!.EnterOnNewLayer<StateSettingsMenu>();

    public void Show() => Object.Active = true;
    public void Close() => Object.Active = false;

    public void LateFrame(float seconds)
    {
        if (world.player == null) return;
        PlayerState state = world.player.state;
        middle.Active = !WorldState.IsDialogue && !AwaitsHello && (!state.flags.IsInCar || state.flags.CarFPSMode && world.player.car is { State.engineRunning: false });
        marks.Active = borders.Active = !WorldState.IsDialogue && !AwaitsHello && !state.flags.IsInCar && !WorldState.HasSomethingToSee;
        // A finger finds the settings only there.
        bool isAtPage = world.attention?.IsFree(Holds.Mouse) == false, isNewcomer = IsNewcomer, hasFingers = Stage.Input.Device == InputDevice.Touch;
        // Whoever carries something looks at that and at where it goes. All else waits until his hands are free.
        bool carries = state.entHeldMain is MainCarPart or GenericHeldProp;
        PlayerMessages.Self?.KeepOffHands(carries);
        helpersGroup.BlocksPointer = !carries;
        float helps = carries ? 0 : Smooth.Towards(helpersGroup.Alpha, IsHelpWanted(state, seconds) ? 1 : 0, FadesBy * seconds);
        if (helpersGroup.Alpha != helps) ShowHelpers(helps);
        gate.Active = !isNewcomer && !carries;
        // Six times "empty" tells nobody anything who still looks for the front axle.
        stats.Object.Active = (isCustomersCar || world.mainCarView is not { Assembler.CanDrive: false }) && stats.IsWanted(world.player, seconds);
        corner.Active = (!isNewcomer && !carries || progressBar.Pays || hasFingers) && !WorldState.IsDialogue && !AwaitsHello && !(WorldState.HasSomethingToSee && !hasFingers) && WorldState.GameMode != EGameMode.Racing && !isAtPage;
        owned.Object.Active = corner.Active && IsMoneyNews(state, seconds) || progressBar.Pays || hasFingers;
        // The steps of filling a tank take its place, and out in the yard nobody builds.
        bool isAtHome = world.mainCarView is not { State.isInsideGarage: false } && world.assistantAI?.IsAtHome(world.player.Transform.Position) != false;
        progressBar.Object.Active = isAtHome && !isCustomersCar && !world.pouring.pouringContext.isActive && IsWorthWatching(seconds) && !carries;
        // A toy in his hand would be hidden behind them.
        bool knowsHelp = !isNewcomer || hints is { AutoAssemblePoints: > 0 } || world.Data.gpd.tutorialData.knowsNotes && !firstSteps.Active && !aboutNumbers.Active;
        helpers.Active = isAtHome && hints is { IsCarComplete: false } && state.entHeldMain is not GenericHeldProp { IsForFun: true } && (knowsHelp || twins.HasNews);
        hintBtn.Object.Active = knowsHelp;
        // Of Benno he reads one thing at a time.
        autoAssembleBtn.Object.Active = knowsHelp && (hints is { HasWholeCar: true } || !twins.HasNews);
        bool isBusy = state.entHeldMain is Tool { IsBusy: true };
        commands.Object.Active = !isBusy && !isAtPage;
        tip.isCanShowTips = !world.Data.gpd.disableLookAtName && !isBusy && !isAtPage;
        // First the buttons: the name makes room for them.
        commands.UpdateCommands(state, world.assemblingScene is not { } scene ? ECommand.None : scene.help?.CommandAskedOf(state.entLookAt) ?? scene.nextMarker?.InHand ?? ECommand.None);
        tip.UpdateLookAt(state, world.player.Eyes.FindAcrossRoom());
    }

    /// <summary>He reads it when it changes, and where it is spent.</summary>
    bool IsMoneyNews(PlayerState state, float seconds) => money.IsNews((int)world.Data.gpd.moneyAmount, true, seconds) || state.entLookAt is GenericItemSlot { Keeper: not null };

    /// <summary>Whoever comes to a car, or has just brought it further, sees how far it is.</summary>
    bool IsWorthWatching(float seconds) =>
        progress.IsNews(CarData.PercentOf(world.mainCarView?.Assembler?.Container.progress.Value ?? 0), borders.Active, seconds) || progressBar.Pays;

    /// <summary>The keys work at any time. He reads of them when there is something new, and when he stands there with nothing else to read.</summary>
    bool IsHelpWanted(PlayerState state, float seconds)
    {
        bool hasMoreToRead = progressBar.Object.Active || stats.Object.Active || owned.Object.ActiveInTree || PlayerMessages.Self is { Top: > 0 };
        idleFor = world.IsPlayerFree && state.flags is { isMoving: false, IsWalking: false } && !state.HoldsSomething() && !hasMoreToRead ? idleFor + seconds : 0;
        bool isNews = help.IsNews(twins.News, borders.Active, seconds) && (twins.HasNews || world.assistantAI is { HasTea: true }), hasFingers = Stage.Input.Device == InputDevice.Touch, isIdle = idleFor > StandsIdle;
        hintGroup.Alpha = Smooth.Towards(hintGroup.Alpha, isIdle || hasFingers ? 1 : 0, FadesBy * seconds);
        return hasFingers || isIdle || isNews && PlayerMessages.Self is not { Top: > 0 };
    }

    /// <summary>What nobody sees takes no room from others.</summary>
    void ShowHelpers(float strength)
    {
        helpersGroup.Alpha = strength;
        helpers.Get<Piled>()!.Enabled = helpers.Get<ClearOfMarkers>()!.Enabled = strength > 0;
    }
}

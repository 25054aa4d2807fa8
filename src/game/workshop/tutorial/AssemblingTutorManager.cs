namespace Kestrum;

/// <summary>
/// Benno and the player's first car. He only talks: where to go and what to do is told by the guide, so whoever skips his
/// words misses nothing, and whatever the player does first, nothing waits for him.
/// </summary>
public sealed class AssemblingTutorManager : Component
{
    public AssemblingTutorConfig config = null!;
    public SceneObject benno = null!;
    public AnimatedTutorialEnd? finishAnimation, lampsAnimation, startAnimation;
    public TalkView view = null!;

    /// <summary>Beside the car, seen from its place.</summary>
    public Vector3 bennosPlace;

    // In seconds, and squared: a hand on a mouse never rests quite.
    const float StandsStill = 1, Fidgets = 0.0004f;

    // The hand shows the button until he knows it.
    const float KnowsTheButton = 0.5f, SecondsForNumbers = 25, SecondsToRead = 3.5f, SecondsToComeHome = 12;

    readonly HiddenHands hands = new();
    CarAssembler _assembler = null!;
    CareerDialogueUI dialogue = null!;
    AssemblingUI ui = null!;
    bool isTalking;

    NpcController Person => field ??= benno.Get<NpcController>()!;
    AssistantAI Help => field ??= benno.Get<AssistantAI>()!;

    [Handed] readonly GameWorld world = null!;
    TutorialData Passed => world.Data.gpd.tutorialData;
    List<string> Heard => world.ds.GetOrLoad<WorkshopSaves>().heard;
    float Progress => _assembler.Container.progress.Value;

    /// <summary>The next car, which finishing this one has brought; none for who had them all.</summary>
    string? Gift => world.carsDb.meta.GetValueOrDefault(_assembler.Container.carData.claimedCarId)?.ShortName;

    /// <summary>A player who came through the front door, with his first car not yet finished.</summary>
    public static bool IsWanted(GlobalPlayerData player, ECarID car) =>
        player.firstLaunchHappened && car == GameConfig.ID_Tutor_Car_Assemble && !player.tutorialData.firstCarAssembleCompleted;

    public void Activate(CarAssembler assembler, AssemblingUI ui, CareerDialogueUI dialogue)
    {
        (_assembler, this.ui, this.dialogue) = (assembler, ui, dialogue);
        if (!Heard.Contains(config.dialogue_hello.Path)) WaitAtCar();
        // While the loading screen covers it, since forty numbers take their time.
        if (Progress < 1) ui.sequence.Init(assembler.Container, world.player!.state);
        ui.AwaitsHello = IsNew && !Heard.Contains(config.dialogue_hello.Path);
        StartRoutine(Working());
    }

    bool IsNew => Progress < 1 && !Passed.firstCarPartInstalled;

    /// <summary>A later car that was never whole yet wakes up in front of everybody, too, whoever fitted its last part.</summary>
    public void AwaitEnd(CarAssembler assembler, AssemblingUI ui)
    {
        this.ui = ui;
        if (world.Data.gpd.firstLaunchHappened && !assembler.Container.carData.assembledFirstTime) StartRoutine(Waiting());

        IEnumerator<Wait> Waiting()
        {
            while (assembler.Container.progress.Value < 1) yield return Wait.Frame;
            HasFilmToCome = true;
            yield return Wait.For(ShowEnd());
            HasFilmToCome = false;
            Person.Call(RLM.Translate("car_already_assembled"), SecondsToRead);
        }
    }

    /// <summary>Whoever has news for the player lets him see that first.</summary>
    [NotAuthored] public bool HasFilmToCome { get; private set; }

    /// <summary>To say hello. Afterwards he would only stand in the way there.</summary>
    void WaitAtCar()
    {
        Transform car = world.assemblingScene!.carSpawnPoint;
        Vector3 place = car.PointToWorld(bennosPlace), toPlayer = world.assemblingScene.playerSpawnPoint.Position - place;
        benno.Transform.SetPose(place, (toPlayer with { Y = 0 }).LookRotation());
        Help.StaysHere = true;
        Person.SettleHere();
    }

    protected override void OnDisabled()
    {
        if (_assembler != null) _assembler.Container.OnStateUpdated -= ui.sequence.RecountSequence;
        if (isTalking) GiveBack();
    }

    IEnumerator<Wait> Working()
    {
        while (LoadingPanel.Instance?.IsCovering == true) yield return Wait.Frame;
        float before = Progress;
        bool isNew = IsNew;
        // The first thing that a new tenant sees is a face, and only then all there is to read.
        yield return Wait.For(isNew ? Talk(config.dialogue_hello, benno, benno, benno, benno, null) : InAMoment());
        Help.StaysHere = ui.AwaitsHello = false;
        ui.firstSteps.Active = isNew && !Stage.Input.HasTouchScreen;
        ShowNumbers();
        StartRoutine(HandManaging());

        bool spokeOfWheels = _assembler.Progress.AllWheelsInstalled(), spokeOfRest = Progress > config.keepGoingFrom;
        float? atNumbers = null;
        float readNumbers = 0, waited = 0;
        while (Progress < 1)
        {
            Passed.firstCarPartInstalled |= Progress > before;
            // Whoever holds something has found out.
            if (ui.firstSteps.Active && world.player!.state.HoldsSomething()) ui.firstSteps.Active = false;
            // They stand there for whoever has free hands. With the next part on he has understood them.
            ui.aboutNumbers.Active = !ui.firstSteps.Active && !Passed.knowsNumbers && world.player!.state.HeldPart == null;
            if (ui.aboutNumbers.Active)
            {
                atNumbers ??= Progress;
                readNumbers += Stage.Clock.FrameSeconds;
            }
            Passed.knowsNumbers |= Progress > atNumbers || readNumbers > SecondsForNumbers;
            if (!spokeOfWheels && world.player!.state.HeldPart is { Flags.isWheel: true } wheel)
            {
                spokeOfWheels = true;
                StartRoutine(Mention(config.dialogue_screws, wheel));
            }
            // Not with a foot in what he speaks of.
            if (!spokeOfRest && Progress > config.keepGoingFrom && (Help.IsAtRest || (waited += Stage.Clock.FrameSeconds) > SecondsToComeHome))
            {
                spokeOfRest = true;
                // He speaks of the hood that is still to come.
                if (!_assembler.IsInstalledPlaceId("hood")) StartRoutine(Mention(config.dialogue_keep_going));
            }
            yield return Wait.Frame;
        }

        ui.firstSteps.Active = ui.aboutNumbers.Active = false;
        Passed.SetFirstFirstCarAssembled();
        HasFilmToCome = true;
        yield return Wait.For(ShowEnd());
        // Whoever had gone out and missed it is not spoken to from afar.
        while (world.player?.IsInWorkshop != true) yield return Wait.For(UntilHeStandsStill());
        yield return Wait.For(Talk(config.dialogue_well_done, benno));
        HasFilmToCome = false;

        world.assemblingScene!.garageDoors?.Open();
        world.sceneService.SaveGame();

        // One thing at a time: first the road, and then whoever waits for him.
        BackDoor? door = Stage.Scenes.FindFirst<BackDoor>();
        while (FirstDrive.IsToCome(world) || world.player is not { IsInWorkshop: true, state.flags.IsInCar: false } || door?.IsBefore(world.player) == false) yield return Wait.Frame;
        yield return Wait.For(Mention(config.dialogue_home));
    }

    IEnumerator<Wait> ShowEnd()
    {
        // What the help fits is still in the air.
        while (WorldState.InteractionBlocked) yield return Wait.Frame;
        yield return Wait.Seconds(config.endAnimStartConfig);
        yield return Wait.For(UntilHeStandsStill());
        if (finishAnimation != null && world is { IsPlayerFree: true, player: { IsInWorkshop: true, state.flags.IsInCar: false } }) yield return Wait.For(ShowFilm(finishAnimation));
    }

    IEnumerator<Wait> InAMoment()
    {
        yield return Wait.Seconds(config.startDelay);
    }

    /// <summary>In which order the rest goes on.</summary>
    void ShowNumbers()
    {
        if (ui.sequence.Object.Active) return;
        ui.sequence.Init(_assembler.Container, world.player!.state);
        ui.sequence.Show(animated: true);
        _assembler.Container.OnStateUpdated += ui.sequence.RecountSequence;
    }

    /// <summary>Taps the button while it takes or fits something.</summary>
    IEnumerator<Wait> HandManaging()
    {
        bool isShown = false;
        while (Progress < KnowsTheButton)
        {
            PlayerState player = world.player!.state;
            // Not on the many other things that lie around: it would seem to ask for those.
            bool isWanted = !isTalking && (player.mainCommand == ECommand.Install || player.mainCommand == ECommand.Grab && (player.entLookAt is Wrench || player.entLookAt == _assembler.Container.nextPartToAssemble));
            if (isWanted && !isShown)
            {
                ui.hand.On();
                ui.hand.ParentAndMoveAnimateClicking(ui.mainButton, config.handBtnOffset);
            }
            else if (!isWanted && isShown) ui.hand.Off();
            isShown = isWanted;
            yield return Wait.Frame;
        }
        ui.hand.Off();
    }

    /// <summary>Whoever has just tightened a headlight stands behind it, and would miss how it lights up.</summary>
    public void ShowLamps()
    {
        if (_assembler != null && lampsAnimation != null && world.IsPlayerFree) StartRoutine(ShowFilm(lampsAnimation));
    }

    /// <summary>The engine runs for the first time.</summary>
    public void ShowStart()
    {
        if (ui != null && startAnimation != null && world.IsPlayerFree) StartRoutine(ShowFilm(startAnimation));
    }

    /// <summary>He has earned a look at it. Whoever walks off, sits in or opens a screen has seen enough.</summary>
    IEnumerator<Wait> ShowFilm(AnimatedTutorialEnd film)
    {
        bool isOver = false;
        ui.sequence.Hide(animated: false);
        isTalking = true;
        world.attention!.Take(this, Holds.Everything);
        // Until a touch there is nothing to point at.
        Stage.Input.CapturesPointer = !Stage.Input.HasTouchScreen;
        world.player!.Eyes.LookAway();
        hands.Hide(world.player);
        CarDoors doors = world.mainCarView!.Doors;
        DoorCarPart[] wereOpen = [.. doors.allDoors.Where(static door => door.Flags.isOpen)];
        doors.CloseAllDoors(except: film.showsEngine ? doors.hood : null);
        if (film.showsEngine) doors.OpenHood();
        PlayerMessages.Self?.ClearQueueAndView();
        ui.Close();
        film.ClearSet(world.mainCarView);
        yield return Wait.Frame; // What else is offered to him here, such as the lift's buttons, is gone before the first picture.
        ui.film.AnimateIn(null);
        film.Begin(world.mainCarView, null, () => isOver = true);
        while (!isOver && !CinematicBordersUI.IsSkipped(Stage.Input)) yield return Wait.Frame;
        ui.film.AnimateOut(null);
        film.Object.Active = false;
        world.mainCarView.Lights.ForceTurnOffLights();
        world.mainCarView.Quorv.Lights?.TurnOn(false);
        ui.Show();
        if (_assembler != null && Progress < 1)
        {
            ui.sequence.Show(animated: true);
            if (!wereOpen.Contains(doors.hood)) doors.CloseHood();
            doors.OpenAgain(wereOpen); // he is on his way to one of them with a seat
        }
        GiveBack();
    }

    /// <summary>In passing: whoever is on his way, perhaps to the very thing that this is about, walks on and reads it there. What is about building is not said over a finished car, nor what is about a wheel once he is past that.</summary>
    IEnumerator<Wait> Mention(LevelDialogueData words, MainCarPart? wheel = null)
    {
        if (Heard.Contains(words.Path)) yield break;
        Heard.Add(words.Path);
        foreach ((int index, string line) in words.characterDialogues.SelectMany(static speaker => speaker.lines).Index())
        {
            while (!world.IsPlayerFree || PlayerMessages.Self?.IsAvailable() == false) yield return Wait.Frame;
            if (Progress >= 1 && words != config.dialogue_home) yield break;
            Person.Call(RLM.Translate(line), SecondsToRead, wheel == null ? null : () => !IsPast(index, wheel));
            yield return Wait.Frame;
        }
    }

    /// <summary>Benno speaks of balancing it, of hanging it on the car and of its bolts, and waits with that while the player's eyes are busy.</summary>
    bool IsPast(int line, MainCarPart wheel) => line switch { 0 => wheel.Flags.isBalanced, 1 => wheel.Flags.IsInstalled, _ => _assembler.IsAssembledPlaceID(wheel.PlaceID) };

    /// <summary>
    /// Once in a life, and only where the player stands anyway: when he comes in, and after the film of his car. It waits until
    /// nothing is open. Each line shows its thing, or else what comes next, and the last thing stays.
    /// </summary>
    IEnumerator<Wait> Talk(LevelDialogueData words, params SceneObject?[] shown)
    {
        if (Heard.Contains(words.Path)) yield break;
        while (!world.IsPlayerFree) yield return Wait.Frame;
        isTalking = true;
        world.attention!.Take(this, Holds.Everything);
        hands.Hide(world.player!);
        dialogue.ShowDialogue(words, null, isSomebodyThere: true, Gift);
        for (int line = -1; dialogue.IsTalking;)
        {
            if (line != dialogue.LineIndex)
            {
                SceneObject? seen = shown[Math.Min(line = dialogue.LineIndex, shown.Length - 1)] ?? _assembler.Container.nextPartToAssemble?.Object;
                Vector3 eyes = world.player!.rotatable.Position;
                if (seen == benno) view.ShowFace(benno, eyes);
                else view.ShowAt(seen, eyes);
                if (seen?.Get<MainCarPart>() != null) view.ShowFromSomewhere(seen, eyes);
                dialogue.IsFaceShown = seen == benno && view.Object.Active;
                Person.Say(dialogue.Line);
            }
            yield return Wait.Frame;
        }
        Heard.Add(words.Path);
        GiveBack();
    }

    /// <summary>Nobody has his head turned for him while he turns it himself.</summary>
    internal IEnumerator<Wait> UntilHeStandsStill()
    {
        (Vector3 place, Vector3 look) = (default, default);
        for (float still = 0; still < StandsStill || !world.IsPlayerFree; still += Stage.Clock.FrameSeconds)
        {
            yield return Wait.Frame;
            PlayerController player = world.player!;
            if (Vector3.DistanceSquared(place, player.Transform.Position) + Vector3.DistanceSquared(look, player.rotatable.Forward) < Fidgets) continue;
            (still, place, look) = (0, player.Transform.Position, player.rotatable.Forward);
        }
    }

    void GiveBack()
    {
        isTalking = false;
        Person.DialogueEnd();
        view.Hide();
        hands.Show(world.player);
        if (world.attention.IsAlive()) world.attention.GiveBack(this);
    }
}

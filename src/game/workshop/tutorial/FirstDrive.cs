namespace Kestrum;

/// <summary>For whoever has finished his first car: how to get it out of the door. Whoever drives for the first time, finished or not, sees the keys until he has used them.</summary>
public sealed class FirstDrive : Component, IEveryFrame
{
    const string Known = "first_drive", KnownUnfinished = "unfinished_drive", KnownKeys = "driving_keys";
    const float Moves = 15; // km/h
    const float SecondsToReadIt = 4;

    /// <summary>Of the way that a key or a stick goes: less is done by the car itself.</summary>
    const float Pressed = 0.3f;

    bool hasSteered, hasBraked, hasMoved;

    [Handed] readonly GameWorld world = null!;

    /// <summary>Beside the car, and at the wheel.</summary>
    [Authored] SceneObject invitation = null!, firstRun = null!, keys = null!, fingers = null!;

    /// <summary>For whoever came through the front door: a car that was never driven is what comes next.</summary>
    public static bool IsToCome(GameWorld world) => world.Data.gpd.firstLaunchHappened && !HeardBy(world).Contains(Known);

    /// <summary>Until he can drive, whatever else there is to switch would only be in his way.</summary>
    public static bool TeachesKeys(GameWorld world) => world.Data.gpd.firstLaunchHappened && !HeardBy(world).Contains(KnownKeys);

    static List<string> HeardBy(GameWorld world) => world.ds.GetOrLoad<WorkshopSaves>().heard;

    public void EveryFrame(float seconds)
    {
        if (world is not { player: { } player, mainCarView: { Assembler: { } assembler } car } || !player.IsAlive()) return;
        // Whoever is about to boil has nothing to cheer.
        if (car is { State.isInsideGarage: false, Tanks.tankAntiFreeze.carPart.Flags.IsInstalled: true, carData.liquidAntifreeze.amount01: > CarUpkeep.Critical } && player.state.flags.IsInCar && assembler.Container.progress.Value < 1) CheerOnce(assembler);
        bool isReady = assembler.Container.progress.Value >= 1 && !WorldState.IsDialogue && !WorldState.InteractionBlocked;
        // Whoever carries something or went out is about something else, and reads there what comes next. What the guide still wants done goes first.
        bool isAsked = !WorldState.IsDialogue && !WorldState.InteractionBlocked && world.assemblingScene?.help?.AsksToDrive == true && player.IsInWorkshop && !player.state.HoldsSomething();
        (invitation.Active, firstRun.Active) = (isAsked && isReady, isAsked && !isReady);
        bool drives = player.state.flags.IsInCar && car.State.engineRunning && !WorldState.IsDialogue && !WorldState.InteractionBlocked;
        bool knowsKeys = HeardBy(world).Contains(KnownKeys);
        if (drives && !knowsKeys) NoticeKeys(car);
        keys.Active = drives && !knowsKeys && Stage.Input.Device != InputDevice.Touch;
        fingers.Active = drives && !knowsKeys && Stage.Input.Device == InputDevice.Touch;
        if (isReady && player.state.flags.IsInCar && MathF.Abs(car.State.speed) >= Moves && IsToCome(world)) HeardBy(world).Add(Known);
        if (knowsKeys && !IsToCome(world)) Forget();
    }

    void NoticeKeys(CarView car)
    {
        if (car.Quorv.Inputs is not { } input) return;
        bool moves = MathF.Abs(car.State.speed) >= Moves;
        hasMoved |= moves;
        hasSteered |= moves && MathF.Abs(input.steerInput) > Pressed;
        hasBraked |= moves && input.brakeInput > Pressed;
        if (hasMoved && hasSteered && hasBraked) HeardBy(world).Add(KnownKeys);
    }

    /// <summary>Whoever cannot wait is not scolded for it.</summary>
    void CheerOnce(CarAssembler assembler)
    {
        if (HeardBy(world).Contains(KnownUnfinished)) return;
        HeardBy(world).Add(KnownUnfinished);
        string percent = RLM.Percent(CarData.PercentOf(assembler.Container.progress.Value));
        world.assistantAI?.Object.Get<NpcController>()?.Call(RLM.TranslateInsert(KnownUnfinished, percent), SecondsToReadIt);
        SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
    }

    protected override void OnStarted()
    {
        if (!IsToCome(world) && !TeachesKeys(world)) Forget();
    }

    void Forget() => Object.Active = false;
}

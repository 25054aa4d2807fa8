namespace Kestrum;

/// <summary>For whoever has finished his first car: how to get it out of the door. Once it has moved, he knows.</summary>
public sealed class FirstDrive : Component, IEveryFrame
{
    const string Known = "first_drive", KnownUnfinished = "unfinished_drive";
    const float Moves = 15; // km/h
    const float SecondsToReadIt = 4;

    [Handed] readonly GameWorld world = null!;

    /// <summary>Beside the car, and at the wheel.</summary>
    [Authored] SceneObject invitation = null!, keys = null!;

    /// <summary>For whoever came through the front door: a car that was never driven is what comes next.</summary>
    public static bool IsToCome(GameWorld world) => world.Data.gpd.firstLaunchHappened && !HeardBy(world).Contains(Known);

    static List<string> HeardBy(GameWorld world) => world.ds.GetData<WorkshopSaves>()!.heard;

    public void EveryFrame(float seconds)
    {
        if (world is not { player: { } player, mainCarView: { Assembler: { } assembler } car } || !player.IsAlive()) return;
        // Whoever is about to boil has nothing to cheer.
        if (car is { State.isInsideGarage: false, Tanks.tankAntiFreeze.carPart.Flags.IsInstalled: true, carData.liquidAntifreeze.amount01: > CarUpkeep.Critical } && player.state.flags.IsInCar && assembler.Container.progress.Value < 1) CheerOnce(assembler);
        bool isReady = assembler.Container.progress.Value >= 1 && !WorldState.IsDialogue && !WorldState.InteractionBlocked;
        // Whoever carries something or went out is about something else, and reads there what comes next. What the guide still wants done goes first.
        invitation.Active = isReady && world.assemblingScene?.help?.AsksToDrive == true && player.IsInWorkshop && !player.state.HoldsSomething();
        keys.Active = isReady && player.state.flags.IsInCar && !Stage.Input.HasTouchScreen;
        if (!isReady || !player.state.flags.IsInCar || MathF.Abs(car.State.speed) < Moves) return;
        HeardBy(world).Add(Known);
        Forget();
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
        if (!IsToCome(world)) Forget();
    }

    void Forget() => Object.Active = false;
}

namespace Kestrum;

/// <summary>With the part that a car has still needed to drive her engine turns over for the first time, and coughs. Whoever hears it builds on for the road.</summary>
public sealed class FirstCough : Component
{
    const float AfterBolts = 1.1f, ShakesASecond = 9, Shake = 0.05f, Cranks = 1.25f, Bang = 0.35f, SmokeSeconds = 5;

    [Handed] readonly GameWorld world = null!;
    [Authored] Template smoke = null!;
    [Authored] SoundID? sound;

    List<string> Heard => world.ds.GetOrLoad<WorkshopSaves>().heard;

    protected override void OnStarted() => world.happenings.Heard += OnHeard;

    protected override void OnDestroyed() => world?.happenings.Heard -= OnHeard;

    void OnHeard(Happening told)
    {
        if (told.What is What.PartFinished or What.WheelFinished or What.DoorFinished && Object.ActiveInTree && world.mainCarView is { } car && !Heard.Contains(NoteOf(car))) StartRoutine(Cough(car));
    }

    static string NoteOf(CarView car) => $"cough_{car.carId}";

    /// <summary>For the first time, and with all that it takes.</summary>
    bool CanCough(CarView car) => car.IsAlive() && !Heard.Contains(NoteOf(car)) && !car.State.engineRunning && car.Lights.HasPower
        && car.Assembler is { CanDrive: true, Container.carData: { assembledFirstTime: false, isEngineInstalled: true } };

    IEnumerator<Wait> Cough(CarView car)
    {
        // What the car can do now is known only then.
        yield return Wait.Frame;
        if (!CanCough(car)) yield break;
        while (!world.IsPlayerFree || world.player!.IsComingBack) yield return Wait.Frame;
        yield return Wait.Seconds(AfterBolts);
        if (!CanCough(car) || car.Engine.enginePartsParent is not { } engine) yield break;
        Heard.Add(NoteOf(car));
        world.asmSounds?.PlayEngineTurnover();
        for (float spent = 0, beat = 0; spent < Cranks && car.IsAlive(); spent += Stage.Clock.FrameSeconds)
        {
            if (spent * ShakesASecond >= beat) car.springs.Pitch(beat++ % 2 == 0 ? Shake : -Shake);
            yield return Wait.Frame;
        }
        if (!car.IsAlive()) yield break;
        SoundManager.Inst?.PlayAt(sound, engine.Position);
        car.springs.Pitch(Bang);
        SceneObject cloud = smoke.Spawn(engine.Object);
        cloud.Transform.SetPose(engine.Position + new Vector3(0, 0.35f, 0), Angles.ToRotation(new Vector3(-90, 0, 0))); // upwards
        yield return Wait.Seconds(SmokeSeconds);
        if (cloud.IsAlive()) cloud.Destroy();
    }
}

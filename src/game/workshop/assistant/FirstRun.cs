namespace Kestrum;

/// <summary>As soon as a new car could drive, long before it is whole, Benno turns the key: her engine coughs, and then it runs for the first time. It goes on running for whoever wants to take her out, until he builds on.</summary>
public sealed class FirstRun : Component, IEveryFrame
{
    const float LooksRound = 0.3f, AfterBolts = 0.6f, SecondsToRead = 4;
    const float ShakesASecond = 9, Shake = 0.05f, Cranks = 1.25f, Bang = 0.35f, TakesBreath = 0.7f, CatchesAfter = 0.5f, Roars = 0.5f, SmokeSeconds = 5;
    const float NearlyDry = 0.2f;

    [Handed] readonly GameWorld world = null!;
    [Authored] Template smoke = null!;
    [Authored] SoundID? sound;

    double looksAt;
    bool isAtKey;

    /// <summary>The engine was started for him, and he has neither driven nor built on.</summary>
    [NotAuthored] public bool Invites { get; private set; }

    List<string> Heard => world.ds.GetOrLoad<WorkshopSaves>().heard;
    NpcController Benno => field ??= Object.Get<NpcController>()!;

    string note = "";
    ECarID? noted, filled, dry;

    string NoteOf(CarView car)
    {
        if (car.carId != noted) (noted, note) = (car.carId, $"cough_{car.carId}");
        return note;
    }

    public bool HasBeen(CarView car) => Heard.Contains(NoteOf(car));

    /// <summary>It still has to run for the first time, and could if nothing is low.</summary>
    public bool IsToCome(CarView car) => IsNew(car) && !Heard.Contains(NoteOf(car)) && car.Assembler!.CanDrive;

    static bool IsNew(CarView car) => !WorldState.WorksForCustomer && car is { State.isInsideGarage: true, Assembler.Container: { carData: { assembledFirstTime: false, isEngineInstalled: true }, progress.Value: < 1 } };

    public void EveryFrame(float seconds)
    {
        if (Invites) Withdraw();
        if (world.player is { state.flags.IsInCar: true } && world.mainCarView is { } taken && taken.IsAlive()) FillBeforeFirstDrive(taken);
        if (isAtKey || Stage.Clock.Seconds < looksAt) return;
        looksAt = Stage.Clock.Seconds + LooksRound;
        if (world.mainCarView is not { } car || !car.IsAlive() || !IsToCome(car)) return;
        if (car.State.engineRunning)
        {
            // He was faster.
            Heard.Add(NoteOf(car));
            Benno.Call(RLM.Translate("first_run"), SecondsToRead);
        }
        else if (CanRun(car)) StartRoutine(Run(car));
    }

    /// <summary>Whoever gets in before he has thought of oil would drive her dry, and be back after a hundred meters. If he was sent for it himself and only tries his seat, it waits until he turns the key.</summary>
    void FillBeforeFirstDrive(CarView car)
    {
        if (car.carId == filled || WorldState.WorksForCustomer || car is not { State.isInsideGarage: true, Assembler.CanDrive: true, carData.liquidOil: { amount01: <= NearlyDry } oil }) return;
        if (!oil.isOld) dry = car.carId;
        if (dry != car.carId || !car.State.engineRunning && world.assemblingScene?.help is { LeavesFillingToHim: true }) return;
        filled = car.carId;
        string note = $"filled_{car.carId}";
        if (Heard.Contains(note)) return;
        Heard.Add(note);
        car.Tanks.tankOil?.SetAmount01(1);
        if (car.Tanks.tankAntiFreeze is { amount01: <= NearlyDry, carPart: null or { Flags.IsInstalled: true } } coolant) coolant.SetAmount01(1);
        Benno.Call(RLM.Translate("first_fill"), SecondsToRead);
    }

    bool CanRun(CarView car) => car.IsAlive() && IsToCome(car) && !car.State.engineRunning && !car.State.boosterConnected && car.Lights.HasPower && !IsDry(car) && world.player is { IsInWorkshop: true, state.flags.IsInCar: false };

    static bool IsDry(CarView car) => car.carData is { } data && (data.liquidFuel.amount01 <= CarUpkeep.Low || data.liquidOil.amount01 <= CarUpkeep.Low || CarUpkeep.LacksAntifreeze(car));

    IEnumerator<Wait> Run(CarView car)
    {
        isAtKey = true;
        AssemblingTutorManager? film = world.assemblingScene?.tutor;
        // Whoever is faster brings his part first.
        do
        {
            while (!world.IsPlayerFree || world.player!.IsComingBack || world.player.state.HeldPart != null) yield return Wait.Frame;
            yield return Wait.Seconds(AfterBolts);
            if (film != null) yield return Wait.For(film.UntilHeStandsStill());
        }
        while (world.player!.state.HeldPart != null);
        if (CanRun(car) && car.Engine.enginePartsParent is { } engine)
        {
            if (car.IsLifted) yield return Wait.For(world.workplace!.BringCarDown());
            Heard.Add(NoteOf(car));
            film?.ShowStart();
            yield return Wait.For(Turn(car, Cranks));
            SoundManager.Inst?.PlayAt(sound, engine.Position);
            car.springs.Pitch(Bang);
            StartRoutine(Smoke(engine));
            yield return Wait.Seconds(TakesBreath);
            yield return Wait.For(Turn(car, CatchesAfter));
            yield return Wait.For(Catch(car));
        }
        isAtKey = false;
    }

    IEnumerator<Wait> Turn(CarView car, float seconds)
    {
        world.asmSounds?.PlayEngineTurnover();
        for (float spent = 0, beat = 0; spent < seconds && car.IsAlive(); spent += Stage.Clock.FrameSeconds)
        {
            if (spent * ShakesASecond >= beat) car.springs.Pitch(beat++ % 2 == 0 ? Shake : -Shake);
            yield return Wait.Frame;
        }
    }

    IEnumerator<Wait> Catch(CarView car)
    {
        if (!car.IsAlive()) yield break;
        car.EnterState(ECarViewState.FreeDrive);
        car.Quorv.StopInputsAndDisable(); // nobody is at the wheel
        car.Engine.StartEngine(shutsHood: false);
        car.Lights.ForceTurnOnLights();
        world.assemblingScene?.garageDoors?.Open();
        Invites = true;
        yield return Wait.Seconds(Roars);
        car.Answers.Breathe(smoke);
        Benno.Call(RLM.Translate("first_run"), SecondsToRead);
        while (!world.IsPlayerFree) yield return Wait.Frame;
        if (car.IsAlive()) car.Lights.ForceTurnOffLights();
    }

    IEnumerator<Wait> Smoke(Transform engine)
    {
        SceneObject cloud = smoke.Spawn(engine.Object);
        cloud.Transform.SetPose(engine.Position + new Vector3(0, 0.35f, 0), Angles.ToRotation(new Vector3(-90, 0, 0))); // upwards
        yield return Wait.Seconds(SmokeSeconds);
        if (cloud.IsAlive()) cloud.Destroy();
    }

    /// <summary>Whoever takes up the next part has chosen, and nobody builds at a running engine.</summary>
    void Withdraw()
    {
        if (world is not { IsPlayerFree: true, player: { } player, mainCarView: { } car } || !player.IsAlive()) return;
        if (player.state.HeldPart != null && player.Seat.TryStopEngine()) Benno.Call(RLM.Translate("first_run_later"), SecondsToRead);
        Invites = car.State is { engineRunning: true, isInsideGarage: true };
    }
}

/*
 * Plays the flight over the grid and lets its named events drive the start. Begin spawns the
 * flight and prepares the lights, then Hear answers each event: engines, greeting, the three
 * lights, the seat at the wheel. The third light hands the step into StateRaceActive to the
 * countdown, and Exit removes the flight. The flight field also tells a repeated Enter that all
 * this is under way.
 */
namespace Kestrum;

/// <summary>Everybody stands on the grid: a camera flies over it, engines start, three lights go out.</summary>
public sealed class StateRaceInit(GameStateMachine sm, Func<RaceDirector> whoHolds) : StateBase(sm)
{
    RaceDirector director => whoHolds();

    const float SecondsToGo = 1;
    const float Dipped = 0.35f; // three at full beam behind the player would turn his night into day
    const string FirstLight = "Event_Num3";

    RaceCameraAnimation? flight;

    RaceDataContainer Race => director.Race!;

    public override Task Enter(CancellationToken token)
    {
        director.Try(Begin);
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        if (flight.IsAlive()) flight.Object.Destroy();
        flight = null;
        director.skipHint.Active = false;
        return Task.CompletedTask;
    }

    void Begin()
    {
        if (flight.IsAlive()) return; // the settings covered it
        RaceDataContainer race = Race;
        flight = Race.raceView!.cameraAnimationStart.Spawn<RaceCameraAnimation>()!;
        flight.Transform.CopyPosRot(Race.raceView.playerSpawnPoint);
        flight.Host = Race.raceView.rivalPlaces[^1];
        director.countdown.Show();
        // At "dusk" a flight with isBrightAtDusk is not dark; at any other light but "day" it is
        // dark whatever that flag says.
        flight.IsDark = Race.raceMeta.light != "day" && !(flight.isBrightAtDusk && Race.raceMeta.light == "dusk");
        // Decided apart from IsDark, so headlights burn at dusk even under a flight that counts as
        // bright.
        if (Race.raceMeta.isNight || Race.raceMeta.light == "dusk") SwitchLightsOn();
        flight.PlayStart(what =>
        {
            // The race is held in a local because Race asks for the director anew and might answer
            // with a later one; events of a race called off are dropped.
            if (!race.IsCalledOff) director.Try(() => Hear(what));
        });
        flight.SkipsTo = FirstLight;
        if (Race.isKnown) flight.Skip();
        else director.skipHint.Active = true;
    }

    void Hear(string what)
    {
        switch (what)
        {
            case "Event_Prepare_1": StartEngines(); break;
            case "Event_Host_Speaks":
                // Whoever skips the flight would never read it, and hear nothing new the next time.
                if (flight!.SkipsTo != null) director.voices.Greet();
                break;
            // Two lights share this branch. The second time only the countdown moves on to
            // something new; the signal is already Wait, which keeps the start lamps red until
            // StateRaceActive sets Go.
            case FirstLight or "Event_Num2":
                director.skipHint.Active = false;
                flight!.SkipsTo = null;
                Race.signal = ERaceSignal.Wait;
                director.ShowDial();
                director.voices.BeQuiet();
                director.countdown.Next();
                break;
            case "Event_Num1":
                if (Race.raceMeta.raceType != ERaceType.DragRace) Race.raceView!.aiCars.ForEach(static rival => rival.Rev());
                director.countdown.Next();
                // The race begins from this callback and not from the flight's "Event_End", which
                // only puts the player back at the wheel.
                director.countdown.ShowLastAfter(SecondsToGo, _sm.EnterOnNewLayer<StateRaceActive>);
                break;
            case "Event_End": TakeSeat(); break;
        }
    }

    /// <summary>The clutch stays down: whoever cannot wait may rev.</summary>
    void StartEngines()
    {
        // StateRaceActive calls the same with true, and only then do the engines pull.
        Race.SetClutchAll(false);
        foreach (IRaceCar racer in Race.participants) racer.EngineOn();
        Race.playerRaceCar.quorv.SetCanControl(true);
    }

    void SwitchLightsOn()
    {
        Race.carView!.Lights.SwitchLights(true);
        foreach (RaceCarAiView rival in Race.raceView!.aiCars)
        {
            rival.quorv.LightsFlags.highBeamHeadlights = rival.quorv.LightsFlags.lowBeamHeadlights = true;
            rival.quorv.Lights?.OnRoad = Dipped;
        }
    }

    void TakeSeat()
    {
        director.ShowDrive(true);
        // Hidden and not destroyed: while it lives, a return from the settings does not begin the
        // flight anew. It is null if Exit came first.
        flight?.Hide();
    }
}

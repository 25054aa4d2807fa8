/*
 * Gives demo scripts their phrases for driving a race and checking its state. Driving phrases run
 * as iterators: a pass reads the car, sets keys or steering, then yields a short wait, until the
 * race stops running or a goal is reached. Checks only read the current race. Drive and CutAcross
 * share one driver and let go of it when they end; DriveWell hands the car to its AI, and Shift
 * only presses the key for gears.
 */
namespace Kestrum;

/// <summary>What demos can do in a race. They drive with the keys that a player has.</summary>
[DemoVerbs]
public static class RaceVerbs
{
    const float Moment = 0.015f, Longest = 600, UntilHelp = 4, Care = 0.05f, Blink = 0.4f;

    static readonly DemoDriver driver = new();

    /// <summary>Times that he fell far behind, one after another.</summary>
    static int crashes;

    /// <summary>
    /// "race to 50 percent at 80" calls Drive(50, 80): stop at half the race, bends taken with
    /// skill 0.8. Without a stopping point float.MaxValue stands in, so only the end of the race
    /// ends the loop.
    /// </summary>
    public static IEnumerable<DemoVerb> All =>
    [
        new("race to NUMBER percent at NUMBER", step => Drive(step.FirstNumber, step.Number)) { Patience = Longest },
        new("race to the finish at NUMBER", step => Drive(float.MaxValue, step.Number)) { Patience = Longest },
        new("race to the finish", _ => ToTheFinish()) { Patience = Longest },
        new("shift to the finish", _ => Shift()),
        new("cut across to NUMBER percent", step => CutAcross(step.Number / 100)),
        DemoVerb.Expect("racing", _ => Now is { IsRunning: true }, patience: 30),
        DemoVerb.Expect("place NUMBER", step => Now is { } race && race.PlayerPlace == (int)step.Number),
        DemoVerb.Expect("place NUMBER or better", step => Now is { } race && race.PlayerPlace <= (int)step.Number),
        DemoVerb.Expect("off course", _ => Now is { playerRaceCar.RaceData.IsOffCourse: true }),
        DemoVerb.Expect("energy NUMBER", step => GameWorld.Self.Data.gpd.playerEnergyPoints == (int)step.Number),
        DemoVerb.Expect("race over", _ => Now is { result: not null }, patience: 30),
    ];

    /// <summary>
    /// Null between races, which a check takes as not fulfilled; driving needs a race and goes
    /// through Race, which throws instead.
    /// </summary>
    static RaceDataContainer? Now => GameWorld.Self.race;
    static RaceDataContainer Race => Now ?? throw new DemoFailure("there is no race");

    internal static IEnumerator<Wait> ToTheFinish() => Race.raceMeta.raceType == ERaceType.DragRace ? Shift() : DriveWell();

    /// <summary>Percents of the whole race; how well he drives in percents too.</summary>
    static IEnumerator<Wait> Drive(float until, float skill)
    {
        RaceDataContainer race = Race;
        var line = new DrivingLine(race.tracker.Spline);
        var speeds = new BendSpeeds(line, DemoDriver.Car, skill / 100);
        double latest = Stage.Current.Clock.Seconds + Longest;
        float along = line.Find(DemoDriver.Car.Transform.Position), stood = 0;
        while (race.IsRunning && Done(race) * 100 < until)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure($"the race went on for ever; the player is at {Done(race):P0}");
            Quorv_CarController car = DemoDriver.Car;
            along = line.Follow(car.Transform.Position, along);
            float speed = MathF.Max(car.speed, 0);
            // Adds the nominal wait, not measured time: about 267 slow passes in a row make 4
            // seconds. Rolling backwards counts as standing, since speed is floored at 0.
            stood = speed < 3 ? stood + Moment : 0;
            if (stood > UntilHelp)
            {
                driver.LetGo();
                // Getting back may move the car, so its place on the line is searched afresh
                // afterwards instead of followed from the old one.
                yield return Wait.For(GetBack());
                (stood, along) = (0, line.Find(car.Transform.Position));
            }
            // Looks further ahead the faster he goes: 17 metres at 100 km/h. BendSpeeds works in
            // metres a second, hence 3.6 both ways; the result is capped at 300 km/h.
            driver.Drive(line.Place(along + 5 + speed * 0.12f, 0), MathF.Min(speeds.At(along, 0, speed / 3.6f, 0.6f) * 3.6f, 300));
            yield return Wait.Seconds(Moment);
        }
        driver.LetGo();
    }

    /// <summary>Keys are too coarse for fast cars in narrow streets: here the wheel is turned as the rivals turn theirs.</summary>
    static IEnumerator<Wait> DriveWell()
    {
        RaceDataContainer race = Race;
        // Who flew off the road takes its bends with more care.
        Quorv_AI hands = ((PlayerRaceCar)race.playerRaceCar).DriveWell(daring: 1 - Care * (crashes % 3));
        while (race.IsRunning)
        {
            if (hands.IsLost)
            {
                yield return Wait.For(GetBack());
                hands.IsFound();
            }
            yield return Wait.Seconds(Moment);
        }
        // Third place or worse counts, and a better one resets it. The count outlives the race and
        // sets the next daring: 1, 0.95, 0.9, then 1 again.
        crashes = race.PlayerPlace > 2 ? crashes + 1 : 0;
    }

    /// <summary>As the screen says.</summary>
    static IEnumerator<Wait> GetBack()
    {
        DemoDriver.Hold(Key.T);
        yield return Wait.Seconds(0.1f);
        DemoDriver.Hold(Key.T, false);
        yield return Wait.Seconds(Blink);
    }

    /// <summary>A drag race, each gear in its moment.</summary>
    static IEnumerator<Wait> Shift()
    {
        RaceDataContainer race = Race;
        IDragRaceCar own = race.playerRaceCar.dragRaceCarController ?? throw new DemoFailure("this is no drag race");
        while (race.IsRunning)
        {
            float progress = 0;
            int moment = 0;
            own.GetNextGearProgress(ref progress, ref moment);
            // Only the perfect state counts, and never in the last gear: with six gears, index 4
            // is the last to shift from.
            bool isRight = moment == 1 && own.GetGearIndex() < own.GetGearsCount() - 1;
            DemoDriver.Hold(Key.Space, isRight);
            yield return Wait.Seconds(isRight ? 0.1f : Moment);
            DemoDriver.Hold(Key.Space, false);
            // One frame with the key up separates this press from the next.
            yield return Wait.Frame;
        }
    }

    static IEnumerator<Wait> CutAcross(float share)
    {
        var line = new DrivingLine(Race.tracker.Spline);
        Vector3 goal = line.Place(line.Length * share, 0);
        double latest = Stage.Current.Clock.Seconds + Longest;
        // Squared distance, so he has arrived within 10 metres, height left out.
        while ((DemoDriver.Car.Transform.Position - goal).XZDistance2() > 100)
        {
            if (Stage.Current.Clock.Seconds > latest) throw new DemoFailure("there is no way across");
            driver.Drive(goal, 45);
            yield return Wait.Seconds(Moment);
        }
        driver.LetGo();
    }

    /// <summary>
    /// Way is counted in laps: 1.5 of 3 gives 0.5. Below zero it counts as nothing done.
    /// </summary>
    static float Done(RaceDataContainer race) =>
        MathF.Max(race.playerRaceCar.RaceData.Way, 0) / race.tracker.TotalLapsCount;
}

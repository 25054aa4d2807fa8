using System.Globalization;

namespace Kestrum;

/// <summary>
/// Follows the cars of the town for as long as it takes to trust them, while the player's car stands in somebody's way now here,
/// now there. Whoever does not get on, lies on his side or blocks the road is told.
/// </summary>
static class TrafficWatch
{
    const float AtOnePlace = 75, StandsFor = 170, LiesFor = 12, BlocksFor = 90; // seconds; longer than a car stands in their way
    const float GetsOn = 15, Ahead = 32, Beside = 9, Clear = 8; // metres
    const float Tipped = 0.5f, Across = 0.8f; // of their up, and of their way along the road

    sealed class Seen
    {
        public Vector3 from;
        public float stood, lay, blocked;
    }

    public static readonly DemoVerb Verb = new("watch traffic for NUMBER minutes", step => Watch(step.Number)) { Patience = float.MaxValue };

    static TrafficController Traffic => GameWorld.Self.trafficController!;

    static IEnumerator<Wait> Watch(float minutes)
    {
        var random = new Random(5);
        Dictionary<TrafficCar, Seen> seen = Traffic.trafficCars.ToDictionary(static car => car, static car => new Seen { from = car.Place });
        int places = 0, stuck = 0, tipped = 0, across = 0, whole = 0;
        double end = Stage.Current.Clock.Seconds + minutes * 60, next = 0;
        while (Stage.Current.Clock.Seconds < end)
        {
            if (Stage.Current.Clock.Seconds > next)
            {
                next = Stage.Current.Clock.Seconds + AtOnePlace;
                StandInTheWay(random, places++);
            }
            yield return Wait.Seconds(1);
            foreach ((TrafficCar car, Seen his) in seen)
            {
                whole += car.Body == null ? 0 : 1;
                if ((car.Place - his.from).XZDistance2() > GetsOn * GetsOn) (his.from, his.stood) = (car.Place, 0);
                stuck += Count(ref his.stood, true, StandsFor, car, "has stood");
                Transform? body = car.Body?.Car.Transform;
                tipped += Count(ref his.lay, body?.Up.Y < Tipped, LiesFor, car, "has lain on its side");
                bool blocks = body != null && MathF.Abs(Vector3.Dot(body.Forward, Traffic.Road.Line.Forward(car.Me.Along))) < Across && car.Body!.Car.RB.Velocity.LengthSquared() < 1;
                across += Count(ref his.blocked, blocks, BlocksFor, car, "has stood across the road");
            }
        }
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{minutes:0} minutes of traffic, {places} times with a car in the way, {whole / minutes / 60:0.0} cars near it: {stuck} stuck, {tipped} flipped, {across} across the road"));
        if (stuck + tipped + across > 0) throw new DemoFailure("traffic came to a halt; the lines above tell where");
    }

    /// <summary>1 in the moment in which it has lasted too long.</summary>
    static int Count(ref float seconds, bool holds, float most, TrafficCar car, string what)
    {
        seconds = holds ? seconds + 1 : 0;
        if (seconds != most) return 0;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{car.model.near.Path} {what} for {most} s at {car.Place.X:0} {car.Place.Z:0}, {car.Me.Aside:0.0} m from the middle; it wants to drive {car.Driver.Speed * 3.6f:0} km/h"));
        return 1;
    }

    /// <summary>Before somebody who comes: parked along the road, askew or right across it.</summary>
    static void StandInTheWay(Random random, int turn)
    {
        DrivingLine line = Traffic.Road.Line;
        TrafficCar who = Traffic.trafficCars[random.Next(Traffic.trafficCars.Count)];
        float along = who.Me.Along + Ahead * who.Driver.Way, aside = who.Driver.Way * (0.6f + random.NextSingle() * 2);
        // In somebody's way, not onto somebody.
        for (int i = 0; i < 30 && !Traffic.IsFree(line.Place(along, 0), Clear); i++) along += Clear;
        Quaternion askew = Quaternion.CreateFromAxisAngle(Vector3.UnitY, (turn % 4) switch { 1 => 0.5f, 2 => 1.3f, 3 => MathF.PI, _ => 0 });
        Vector3 place = line.Place(along, aside) + 0.4f * Vector3.UnitY;
        Quorv_CarController car = GameWorld.Self.mainCarView is { } own ? own.Quorv : DemoDriver.Car;
        Quorv.Transport(car, place, line.Forward(along).LookRotation() * askew);
        if (GameWorld.Self.player is { } player) player.SetPoint(line.Place(along, MathF.Sign(aside) * Beside) + Vector3.UnitY, line.Forward(along).LookRotation());
    }
}

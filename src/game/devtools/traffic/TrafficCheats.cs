using System.Diagnostics;
using System.Globalization;

namespace Kestrum;

[Cheats("Traffic", "drive-headlights")]
sealed class TrafficCheats(GameWorld world)
{
    const int Rounds = 2000;
    const float Frame = 1 / 60f;

    TrafficController Traffic => world.trafficController is { } traffic && traffic.IsAlive() ? traffic : throw new DemoFailure("nobody else drives here");

    /// <summary>Without them one has the road to oneself.</summary>
    public bool OtherCars { get => !Traffic.IsHidden; set => Traffic.IsWanted = value; }

    /// <summary>The nearest one that the player does not see, at a place in meters east and north.</summary>
    public void CarOfTheTownAt(float east, float north)
    {
        Vector3 place = new(east, 0, north);
        TrafficRoad road = Traffic.Road;
        float along = road.Line.Find(place), side = Vector3.Dot(place - road.Line.Place(along, 0), road.Line.Right(along));
        TrafficCar car = Traffic.trafficCars.Where(car => car.Driver.Way * side > 0).MinBy(car => (car.Place - place).XZDistance2()) ?? throw new DemoFailure("nobody drives that way");
        car.PutBack(along);
    }

    /// <summary>Everybody is on his way past the player, as near as one drives. What that costs is the most that traffic ever does.</summary>
    public void RushHour()
    {
        TrafficRoad road = Traffic.Road;
        float here = road.Line.Find(Stage.Current.Drawing.Camera!.Transform.Position);
        for (int i = 0; i < Traffic.trafficCars.Count; i++) Traffic.trafficCars[i].PutBack((here + 12 + i / 2 * 11 * (i % 2 == 0 ? 1 : -1) + road.Line.Length) % road.Line.Length);
    }

    /// <summary>Off, even near the player they only glide; the difference is what springs, engines and drivers cost.</summary>
    public bool WholeCars { get => Traffic.HasWholeCars; set => Traffic.HasWholeCars = value; }

    /// <summary>All lights begin their round, with red.</summary>
    [Happens]
    public void RedLights()
    {
        foreach (TrafficSignal signal in Traffic.Road.Signals) signal.later = signal.round - (float)(Stage.Current.Clock.Seconds % signal.round);
    }

    /// <summary>What their rules cost in a frame.</summary>
    public string TimeTraffic()
    {
        TrafficController traffic = Traffic;
        traffic.Think(Frame);
        long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
        for (int i = 0; i < Rounds; i++) traffic.Think(Frame / Rounds);
        double each = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Rounds;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        string told = string.Create(CultureInfo.InvariantCulture, $"{traffic.trafficCars.Count} cars: {each:0.0000} ms of rules a frame, {bytes / Rounds} bytes; {traffic.trafficCars.Count(car => car.Body != null)} near the player");
        Console.WriteLine(told);
        return told;
    }

    /// <summary>Where everybody wants to drive, how fast, and for whom they wait.</summary>
    public bool ShowTraffic { get => DebugViews.Has(Minds); set => DebugViews.Set(Minds, value); }

    void Minds(Sketch sketch)
    {
        if (world.trafficController is not { } traffic || !traffic.IsAlive()) return;
        var color = new Color(1, 0.7f, 0.2f);
        foreach (TrafficCar car in traffic.trafficCars)
        {
            if (!sketch.IsNear(car.Place, 400)) continue;
            Vector3 up = Vector3.UnitY;
            sketch.Line(car.Place + up, traffic.Road.Line.Place(car.Me.Along + 12 * car.Driver.Way, car.Driver.Side) + up, color);
            sketch.Name(car.Place + 2 * up, $"{MathF.Abs(car.Me.Speed) * 3.6f:0} of {car.Driver.Speed * 3.6f:0}{(car.Me.WaitsItsTurn ? " waits" : "")}{(car.Driver.IsPassing ? " passes" : "")}{(car.Body == null ? "" : " near")}", color);
        }
    }
}

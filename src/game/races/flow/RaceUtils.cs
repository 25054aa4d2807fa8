namespace Kestrum;

/// <summary>Cars that are put back onto the road.</summary>
public static class RaceUtils
{
    const float Drop = 0.3f, Rolls = 11; // metres, m/s
    const float Width = 5, FreeAhead = 40; // metres
    const float Glance = 16, Apart = 7, Roof = 6; // metres
    const float Firm = 0.9f, Ploughs = 12, Clogs = 0.5f; // of asphalt's hold, m/s, a second

    /// <summary>Back to where he last was on the road, looking ahead: rivals at rest, the player rolling.</summary>
    public static void ReturnToTrack(RaceDataContainer race, IRaceCar car, DrivingLine line)
    {
        float along = FreePlace(race, car, line, line.Find(race.tracker.TakeBack(car.RaceData).position));
        Vector3 place = line.Place(along, 0);
        // Whoever looks along a bend has the kerb before him.
        Vector3 ahead = Vector3.Normalize(line.Place(along + Glance, 0) - place);
        car.WarpTo(place + Vector3.UnitY * Drop, ahead.LookRotation());
        // After the first wall of a night nobody would see the second.
        foreach (Quorv_Light light in car.quorv.Lights?.Lights ?? []) light.IsBroken = false;
        FreeWay(place, ahead);
        if (car == race.playerRaceCar) Roll(car.quorv, ahead);
    }

    static void Roll(Quorv_CarController car, Vector3 ahead)
    {
        car.RB.Velocity = ahead * Rolls;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) wheel.WheelCollider.SetRpm(Rolls / wheel.WheelCollider.Radius * (30 / MathF.PI));
    }

    /// <summary>On salt and grass one would be as fast as on the road, and every bend has an inside.</summary>
    public static void SlowBesideRoad(RaceDataContainer race)
    {
        if (race.raceMeta.raceType == ERaceType.DragRace || race.playerRaceCar.quorv is not { FrontAxle.leftWheelCollider: { isGrounded: true, Ground.sidewaysStiffness: < Firm } } car || race.tracker.IsOnRoad(race.playerRaceCar.RaceData)) return;
        Vector3 way = car.RB.Velocity;
        if (way.Length() is var speed and > Ploughs) car.RB.AddForce(way / speed * ((Ploughs - speed) * Clogs), ForceKind.Acceleration);
    }

    /// <summary>Whoever got stuck has often pushed a parked car to where he drives on.</summary>
    static void FreeWay(Vector3 place, Vector3 ahead)
    {
        var found = new Collider[32];
        int count = Stage.Current.Physics.OverlapBox(place + Vector3.Normalize(ahead) * (FreeAhead / 2), new Vector3(Width, Width, FreeAhead), ahead.LookRotation(), new HitFilter(LayerMask.All, WithTriggers: false), found);
        foreach (Collider thing in found.AsSpan(0, count)) thing.Body?.Object.Get<ParkedCar>()?.MakeWay();
    }

    /// <summary>Not onto somebody's roof: behind the others, or before them where an open course has not begun yet.</summary>
    public static float FreePlace(RaceDataContainer race, IRaceCar car, DrivingLine line, float along)
    {
        const int tries = 6;
        if (!line.IsClosed) along = MathF.Max(along, 0);
        for (int i = 0; i < 2 * tries; i++)
        {
            float at = along + Apart * (i < tries ? -i : i - tries + 1);
            if ((at >= 0 || line.IsClosed) && !race.participants.Any(other => other != car && Vector3.Distance(other.position, line.Place(at, 0)) < Roof)) return at;
        }
        return along;
    }
}

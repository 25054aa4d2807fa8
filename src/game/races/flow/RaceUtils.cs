namespace Kestrum;

/// <summary>Cars that are put back onto the road.</summary>
public static class RaceUtils
{
    const float Drop = 0.3f;
    const float Width = 5, FreeAhead = 40; // metres
    const float ShortestGlance = 8, FurthestGlance = 64, FarEnough = 80, HalfACar = 1.4f; // metres

    /// <summary>Back to where he last was on the line, at rest and looking ahead.</summary>
    public static void ReturnToTrack(RaceDataContainer race, IRaceCar car, DrivingLine line)
    {
        RaceSplineData.Point reached = race.tracker.SplineProjector.GetSkippedPoint(car.RaceData.highestWaypointIndex - 1, 0);
        float along = FreePlace(race, car, line, line.Find(reached.position));
        Vector3 place = line.Place(along, 0);
        // Rivals steer by the line from the first metre.
        Vector3 ahead = car == race.playerRaceCar ? FreeWayAhead(line, along) : line.Forward(along);
        car.WarpTo(place + Vector3.UnitY * Drop, ahead.LookRotation());
        // After the first wall of a night nobody would see the second.
        foreach (Quorv_Light light in car.quorv.Lights?.Lights ?? []) light.IsBroken = false;
        FreeWay(place, ahead);
    }

    /// <summary>Where he can drive straight on for longest: whoever stands in a bend and looks along it there has the kerb before him.</summary>
    static Vector3 FreeWayAhead(DrivingLine line, float along)
    {
        Vector3 place = line.Place(along, 0), best = line.Forward(along);
        float longest = 0;
        for (float glance = ShortestGlance; glance <= FurthestGlance; glance += 4)
        {
            Vector3 ahead = Vector3.Normalize(line.Place(along + glance, 0) - place);
            float free = MetersOnRoad(line, place, ahead);
            if (free >= longest) (best, longest) = (ahead, free);
        }
        return best;
    }

    static float MetersOnRoad(DrivingLine line, Vector3 from, Vector3 way)
    {
        for (float far = 2; far < FarEnough; far += 2)
        {
            Vector3 there = from + way * far;
            float along = line.Find(there), aside = line.Aside(there, along);
            if (aside > line.RightRoom(along) - HalfACar || -aside > line.LeftRoom(along) - HalfACar) return far;
        }
        return FarEnough;
    }

    /// <summary>Whoever got stuck has often pushed a parked car to where he drives on.</summary>
    static void FreeWay(Vector3 place, Vector3 ahead)
    {
        var found = new Collider[32];
        int count = Stage.Current.Physics.OverlapBox(place + Vector3.Normalize(ahead) * (FreeAhead / 2), new Vector3(Width, Width, FreeAhead), ahead.LookRotation(), new HitFilter(LayerMask.All, WithTriggers: false), found);
        foreach (Collider thing in found.AsSpan(0, count)) thing.Body?.Object.Get<ParkedCar>()?.MakeWay();
    }

    /// <summary>Not onto somebody's roof.</summary>
    static float FreePlace(RaceDataContainer race, IRaceCar car, DrivingLine line, float along)
    {
        for (int tries = 0; tries < 6; tries++, along -= 7)
            if (!race.participants.Any(other => other != car && Vector3.Distance(other.position, line.Place(along, 0)) < 6))
                break;
        return along;
    }
}

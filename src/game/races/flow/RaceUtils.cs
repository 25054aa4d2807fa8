namespace Kestrum;

/// <summary>Cars that are put back onto the road.</summary>
public static class RaceUtils
{
    const float Drop = 0.3f; // metres
    const float Width = 5, FreeAhead = 40, FreeBehind = 4; // metres
    const float FromEdge = 1.4f, MostAside = 3; // metres, from the middle of a car
    const float Apart = 2, Furthest = 20, Straight = 24, Enough = 14, Roof = 6; // metres
    const float Brakes = 18, FliesOn = 50, GetsRound = 12, Sweeps = 40; // metres before a bend, behind it, there for who is still beside the road, and round one that is open enough to set off in it
    const float ComesBy = 2, Corner = 15; // seconds, metres
    const float Firm = 0.9f, Ploughs = 9, Clogs = 0.5f, Deep = 8; // of asphalt's hold, m/s, a second, metres
    const float MostSlowed = 6, Steadies = 2, Notices = 1; // m/s², a second, m/s²
    const float Bends = 0.002f, SlowerInside = 5, DeeperInside = 4, MostSlowedInside = 10; // one over metres, m/s, metres, m/s²
    const float Kerb = 0.05f, Pavement = 0.5f, SlowerOnPavement = 12, MostSlowedOnPavement = 4.5f; // metres, metres, m/s, m/s²

    /// <summary>Onto the road where he is, looking ahead, and at rest: that is all it costs, and whoever does not steer yet would roll into a house.</summary>
    public static void ReturnToTrack(RaceDataContainer race, IRaceCar car, DrivingLine line)
    {
        float fliesOn = race.tracker.IsAtRoad(car.RaceData) ? GetsRound : FliesOn;
        float left = line.Find(race.tracker.TakeBack(car.RaceData).position);
        if (car == race.playerRaceCar) left = BeforeBend(race, line, line.Find(race.tracker.LastSafe(car.RaceData).position), left, fliesOn);
        (float along, Vector3 ahead) = FreePlace(race, car, line, left);
        race.tracker.GoOnFrom(car.RaceData, along / line.Length);
        Vector3 place = line.Place(along, 0);
        if (ComesSomebody(race, car, place, ComesBy))
        {
            place = line.Place(along, Aside(line, along));
            ahead = line.Place(along + Straight, 0) - place;
        }
        car.WarpTo(place + Vector3.UnitY * Drop, ahead.LookRotation());
        car.quorv?.Object.GetOrAdd<LetsPass>().Begin(race, car);
        FreeWay(place, ahead);
    }

    /// <summary>Whoever missed a bend has room to brake for it now. In the middle of it he would miss it again, and behind it he would have saved it.</summary>
    /// <param name="safe">Where he last got on well.</param>
    /// <param name="fliesOn">Metres behind a bend that still belong to missing it.</param>
    static float BeforeBend(RaceDataContainer race, DrivingLine line, float safe, float left, float fliesOn)
    {
        float back = 0;
        foreach (RaceTurn turn in race.turns)
        {
            if (turn.turn == ETurn.Ahead) continue;
            float round = 2 * (turn.along - turn.begins), from = turn.begins - Brakes, beyond = line.Ahead(from, left);
            if (round < Sweeps && beyond > back && beyond < Brakes + round + fliesOn && line.Ahead(from, safe) < Brakes + round) back = beyond;
        }
        return left - back;
    }

    /// <summary>On salt, grass and pavements one would be as fast as on the road, and every bend has an inside. Whoever only slips off the edge hardly feels it, and finds back.</summary>
    public static void SlowBesideRoad(RaceDataContainer race, float seconds)
    {
        race.Ploughs = false;
        if (race.raceMeta.raceType == ERaceType.DragRace || race.playerRaceCar.quorv is not { FrontAxle.leftWheelCollider: { isGrounded: true } wheel } car) return;
        bool isSoft = wheel.Ground.sidewaysStiffness < Firm;
        if (!isSoft && !IsOverKerb(race, wheel)) return;
        float beside = race.tracker.BesideRoad(race.playerRaceCar.RaceData), speed = car.RB.Velocity.Length();
        // Wide is a mistake, and short a way to win: inside of bends it lies deeper.
        (float slowest, float deep, float most) = !isSoft ? (SlowerOnPavement, Pavement, MostSlowedOnPavement) : IsInside(race) ? (SlowerInside, DeeperInside, MostSlowedInside) : (Ploughs, Deep, MostSlowed);
        if (beside <= 0 || speed <= slowest) return;
        float slowed = MathF.Min((speed - slowest) * Clogs * MathF.Min(beside / deep, 1), most);
        race.Ploughs = slowed > Notices && wheel.Ground.isDeep;
        car.RB.AddForce(car.RB.Velocity / speed * -slowed, ForceKind.Acceleration);
        // What slows a car so does not let it spin either.
        Vector3 turning = car.RB.TurningVelocity;
        car.RB.TurningVelocity = turning with { Y = turning.Y * (1 - Steadies * seconds) };
    }

    /// <summary>Whoever flies into the wall behind a corner is beside it, and has to go to where the race goes on.</summary>
    public static Vector3 WayOn(RaceDataContainer race)
    {
        float along = race.tracker.FindOnWay(race.playerRaceCar.RaceData).percent * race.line!.Length;
        return (race.line.Place(along + Corner, 0) - race.playerRaceCar.position).XZPlaneNormalized();
    }

    static bool IsOverKerb(RaceDataContainer race, Quorv_WheelCollider wheel) =>
        wheel.wheelHit is { } hit && hit.Point.Y > race.tracker.FindOnWay(race.playerRaceCar.RaceData).position.Y + Kerb;

    static bool IsInside(RaceDataContainer race)
    {
        SplineProjection way = race.tracker.FindOnWay(race.playerRaceCar.RaceData);
        float bend = race.line!.Bend(way.percent * race.line.Length);
        return MathF.Abs(bend) > Bends && Vector3.Dot(race.playerRaceCar.RaceData.Head - way.position, way.right) * bend > 0;
    }

    /// <summary>Whoever got stuck has often pushed a parked car or a litter bin to where he drives on.</summary>
    static void FreeWay(Vector3 place, Vector3 ahead)
    {
        var found = new Collider[64];
        int count = Stage.Current.Physics.OverlapBox(place + Vector3.Normalize(ahead) * ((FreeAhead - FreeBehind) / 2), new Vector3(Width, Width, FreeAhead + FreeBehind), ahead.LookRotation(), new HitFilter(LayerMask.All, WithTriggers: false), found);
        foreach (Collider thing in found.AsSpan(0, count))
        {
            thing.Body?.Object.Get<ParkedCar>()?.MakeWay();
            thing.Body?.Object.Get<Quorv_Prop>()?.MakeWay();
        }
    }

    /// <summary>Not onto somebody's roof, and with enough road ahead for whoever has just blinked: rather a little behind all that.</summary>
    public static (float Along, Vector3 Ahead) FreePlace(RaceDataContainer race, IRaceCar car, DrivingLine line, float along)
    {
        if (!line.IsClosed) along = MathF.Max(along, 0);
        (float Along, StraightAhead Seen) best = (along, new(line.Forward(along), -1));
        // Before a corner rather than in it, where he would face a house. Where the whole field comes past, it is enough that nobody is there yet.
        foreach ((float soon, float enough) in (ReadOnlySpan<(float, float)>)[(ComesBy, Straight), (0, Enough)])
            for (float at = along; at >= along - Furthest && best.Seen.Free < enough; at -= Apart)
                if ((at >= 0 || line.IsClosed) && !IsTaken(at, soon) && StraightAhead.From(line, at) is var seen && seen.Free > best.Seen.Free)
                    best = (at, seen);
        for (float at = along - Furthest; best.Seen.Free < 0 && (at >= 0 || line.IsClosed); at -= Apart)
            if (!IsTaken(at, 0)) best = (at, StraightAhead.From(line, at));
        // Only before the start there is no road.
        for (float at = along; best.Seen.Free < 0; at += Apart)
            if (!IsTaken(at, 0)) best = (at, StraightAhead.From(line, at));
        return (best.Along, best.Seen.Way);

        bool IsTaken(float at, float soon) => ComesSomebody(race, car, line.Place(at, 0), soon);
    }

    static bool ComesSomebody(RaceDataContainer race, IRaceCar car, Vector3 place, float within)
    {
        return race.participants.Exists(other => other != car && Meeting.Nearest(other.position - place, SpeedOf(other), within) < Roof);

        static Vector3 SpeedOf(IRaceCar racer) => racer.quorv is { } driven ? driven.RB.Velocity : default;
    }

    /// <summary>Out of the way of those who keep to their line, on the side with more room.</summary>
    static float Aside(DrivingLine line, float along)
    {
        (float left, float right) = (line.LeftRoom(along), line.RightRoom(along));
        return Math.Clamp(MathF.Max(left, right) - FromEdge, 0, MostAside) * (right > left ? 1 : -1);
    }
}

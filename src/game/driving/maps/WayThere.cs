namespace Kestrum;

/// <summary>The road from where somebody is to where he wants to be. It is looked for anew only when he, or who waits for him, has moved.</summary>
public sealed class WayThere
{
    const float Moved = 6; // meters

    /// <summary>In meters: so much higher within so few is a cliff or a quay, and not a bank or a house that one drives round.</summary>
    const float Climb = 4.6f;
    const int Within = 9, Step = 3;

    /// <summary>The cosine of a bank that a car slides down: along it the way climbs little, and yet nobody drives there.</summary>
    const float Slides = 0.89f;

    /// <summary>In meters: what rises so much from one look to the next is a bank, and on that nobody drives round a boulder. He passes it with half a car and its wheels.</summary>
    const float Rises = 0.25f, HalfACar = 0.9f, Wheels = 0.4f;

    const float OverHills = 100, BelowLake = 30;

    /// <summary>In meters: who is so far from any road drives over the land: on the lake bed he wants to know only where his goal lies, elsewhere how he gets back.</summary>
    const float Astray = 16;

    /// <summary>In meters, and looks one after the other: whoever only crosses a road is still on his way over the land.</summary>
    const float OnRoad = 12;
    const int AlongRoad = 6;

    /// <summary>In meters: what is nearer stands behind a house or a wall, and not behind a cliff.</summary>
    const float Behind = 50;

    /// <summary>In meters: he was taken there. And of the straight way, so that it stays the shortest once he has chosen it.</summary>
    const float Taken = 40, Stays = 0.7f;

    /// <summary>In meters: so far beside the straight line a road has turned off. And the least turn, in degrees, that needs a hand at the wheel.</summary>
    const float TurnsOff = 10, Bends = 25;

    /// <summary>In meters: so much of the road before and behind a turn tells which one it is, from wherever one looks at it.</summary>
    const float Around = 25, SameCorner = 12;

    /// <summary>In meters: so much of the road is only the way onto it and off it, and so much more is no news while one comes nearer.</summary>
    const float Detour = 15, Wavers = 12;

    /// <summary>In meters: from so near the road one sees the goal, and its drive needs no sign.</summary>
    const float BesideRoad = 25;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false), boulders = new(LayerMask.Of(Layer.Default), WithTriggers: false, LeastMass: 200);

    readonly List<Vector3> places = new(256);
    readonly List<int> corners = [];
    Vector3 from, to, ahead;
    bool isAcross;
    int looksOnRoad;
    float told;
    Vector3 toldTo;

    /// <summary>The next corner, and how the road comes to it: close before it there is too little left to tell.</summary>
    (Vector3 Place, Vector3 Way) next;

    static RoadMap Roads => Stage.Current.Content.Asset<RoadMap>(RoadMap.File);

    /// <summary>From one to the other; only these two when the shortest way is straight ahead.</summary>
    public List<Vector3> Places => places;

    /// <summary>True when it leads elsewhere than before.</summary>
    /// <param name="facing">Where he drives, as long as he does.</param>
    public bool Look(Vector3 now, Vector3 goal, Vector3 facing = default)
    {
        if ((goal - to).XZDistance2() < Moved * Moved && (now - from).XZDistance2() < Moved * Moved) return false;
        if (Roads.LastFound is { } other && other.Leads(now, goal, facing))
        {
            (from, to, ahead, isAcross, looksOnRoad) = (other.from, other.to, other.ahead, other.isAcross, other.looksOnRoad);
            places.Clear();
            places.AddRange(other.places);
            return true;
        }
        bool isNew = (goal - to).XZDistance() >= Moved || (now - from).XZDistance() > Taken, wasStraight = !isNew && places.Count == 2;
        (from, to, ahead) = (now, goal, facing);
        looksOnRoad = Roads.IsOn(now, isAcross && !isNew ? OnRoad : Astray) ? looksOnRoad + 1 : 0;
        isAcross = looksOnRoad == 0 || !isNew && isAcross && looksOnRoad < AlongRoad;
        float? straight = StraightOver(from, to, isAcross) * (isAcross && wasStraight ? Stays : 1);
        if (straight == null && (to - from).XZDistance() > Behind) straight = float.MaxValue;
        Roads.Find(from, to, places, straight, facing, Roads.IsOn(from, OnRoad) ? null : CanDrive);
        if (places.Count == 0) places.AddRange([from, to]);
        Roads.LastFound = this;
        return true;
    }

    /// <summary>Map and signs ask for the same way, and to look for it twice took up to 4 ms more where there is no road.</summary>
    bool Leads(Vector3 now, Vector3 goal, Vector3 facing) =>
        to == goal && places.Count > 0 && (now - from).XZDistance2() < Moved * Moved && (facing == ahead || Vector3.Dot(facing, ahead) > 0);

    /// <summary>Looked at from the road, whose bank ends most tries at once.</summary>
    static bool CanDrive(Vector3 from, Vector3 road) => StraightOver(road, from, isAcross: true, isOntoRoad: true) != null;

    /// <summary>In meters of road; null where a car does not get there.</summary>
    static float? StraightOver(Vector3 from, Vector3 to, bool isAcross, bool isOntoRoad = false)
    {
        Span<float> heights = stackalloc float[Within / Step];
        // Who stands on a pier is above the ground.
        heights.Fill(from.Y);
        (float length, float cost, Vector3 last, int bank) = ((to - from).XZDistance(), 0, from, 0);
        for (int i = 0; i * Step < length; i++)
        {
            Vector3 above = Vector3.Lerp(from, to, i * Step / length) with { Y = OverHills };
            if (!Stage.Current.Physics.Ray(above, -Vector3.UnitY, OverHills + BelowLake, ground, out Hit hit)) return null;
            ref float before = ref heights[i % heights.Length];
            if (MathF.Abs(hit.Point.Y - before) > Climb) return null;
            bank = hit.Normal.Y < Slides ? bank + Step : 0;
            if (bank > (isOntoRoad ? Step : Within)) return null;
            if (isOntoRoad && MathF.Abs(hit.Point.Y - last.Y) > Rises && IsBlocked(last, hit.Point)) return null;
            (before, last) = (hit.Point.Y, hit.Point);
            cost += MathF.Min(Step, length - i * Step) * RoadMap.OffRoad(hit.Point.Y, isAcross);
        }
        return MathF.Abs(last.Y - to.Y) > Climb ? null : cost;
    }

    static bool IsBlocked(Vector3 from, Vector3 to) => Stage.Current.Physics.SphereCast(from + (Wheels + HalfACar) * Vector3.UnitY, HalfACar, to - from, Vector3.Distance(from, to), boulders, out _);

    /// <summary>True when there was one.</summary>
    public bool Forget()
    {
        to = default;
        if (places.Count == 0) return false;
        places.Clear();
        return true;
    }

    /// <summary>Up to where it goes straight on from here, and how it goes on there; null when that is the goal.</summary>
    public (Vector3 Place, ETurn Turn)? NextTurn()
    {
        corners.Clear();
        // From the goal back: so a turn stays where it is while one comes nearer.
        int turn = places.Count - 1;
        for (int i = turn - 2; i >= 0; i--)
        {
            (int farthest, float most) = (-1, TurnsOff);
            for (int between = i + 1; between < turn; between++)
                if (Beside(places[between], places[i], places[turn]) is var beside && beside > most && (places[between] - places[^1]).XZDistance() > BesideRoad)
                    (farthest, most) = (between, beside);
            if (farthest < 0) continue;
            corners.Add(turn = farthest);
            i = farthest - 1;
        }
        corners.Reverse();
        if (corners.Count == 0) return null;
        Vector3 place = places[corners[0]], before = Beyond(corners[0], -1), way = place - before;
        // Who comes back to it from elsewhere turns another way.
        if (before != places[0] || (place - next.Place).XZDistance() > SameCorner || Vector3.Dot(way, next.Way) < way.Length() * next.Way.Length() / 2) next = (place, way);
        return (place, TurnAt(0));
    }

    ETurn TurnAt(int corner)
    {
        int at = corners[corner];
        Vector3 comes = corner == 0 ? next.Way : places[at] - Beyond(at, -1), goes = Beyond(at, 1) - places[at];
        float angle = MathF.Atan2(comes.Z * goes.X - comes.X * goes.Z, comes.X * goes.X + comes.Z * goes.Z) * (180 / MathF.PI);
        return angle < -Bends ? ETurn.Left : angle > Bends ? ETurn.Right : ETurn.Ahead;
    }

    /// <summary>The place so far before or behind one of them.</summary>
    Vector3 Beyond(int place, int step)
    {
        float left = Around;
        for (int other = place + step; other >= 0 && other < places.Count; place = other, other += step)
        {
            float piece = (places[other] - places[place]).XZDistance();
            if (piece >= left) return Vector3.Lerp(places[place], places[other], left / piece);
            left -= piece;
        }
        return places[place];
    }

    /// <summary>In meters of road: so far he drives on before he turns off, or arrives.</summary>
    /// <param name="isBeyond">He has passed the <see cref="NextTurn"/> beside the road, and it no longer counts.</param>
    public float UntilTurn(Vector3 now, bool isBeyond = false)
    {
        int turn = isBeyond ? 1 : 0;
        while (turn < corners.Count && TurnAt(turn) == ETurn.Ahead) turn++;
        int end = turn < corners.Count ? corners[turn] : places.Count - 1;
        // From where he is on it: what he has left behind since he asked, or lies beside it, counts no longer.
        (float least, float left, float length) = (float.MaxValue, 0, 0);
        for (int i = end; i > 0; i--)
        {
            Vector3 piece = places[i] - places[i - 1];
            float share = Math.Clamp(Vector3.Dot(now - places[i - 1], piece) / MathF.Max(piece.LengthSquared(), 1), 0, 1), beside = (places[i - 1] + share * piece - now).XZDistance();
            if (beside < least - 0.5f) (least, left) = (beside, beside + length + (1 - share) * piece.Length());
            length += piece.Length();
        }
        left = MathF.Max((places[end] - now).XZDistance(), left - Detour);
        // Another road to the same place may be a little longer, and he has driven on all the same.
        if ((places[end] - toldTo).XZDistance2() < SameCorner * SameCorner && left > told && left < told + Wavers) return told;
        (told, toldTo) = (left, places[end]);
        return left;
    }

    static float Beside(Vector3 place, Vector3 from, Vector3 to)
    {
        Vector3 line = (to - from) with { Y = 0 };
        float share = Math.Clamp(Vector3.Dot(place - from, line) / MathF.Max(line.LengthSquared(), 1), 0, 1);
        return (place - from - share * line).XZDistance();
    }

    /// <summary>The place on it so many meters on; null when the goal is nearer or straight ahead.</summary>
    public Vector3? Ahead(Vector3 now, float meters)
    {
        if (places.Count == 2) return null;
        float length = -(now - from).XZDistance();
        for (int i = 1; i < places.Count; i++)
        {
            float piece = Vector3.Distance(places[i - 1], places[i]);
            if (length + piece >= meters) return Vector3.Lerp(places[i - 1], places[i], (meters - length) / piece);
            length += piece;
        }
        return null;
    }
}

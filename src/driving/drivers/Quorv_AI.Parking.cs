namespace Kestrum;

/// <summary>Where he comes to rest after a race of rounds: others still race, and come by once more.</summary>
public sealed partial class Quorv_AI
{
    const float Rolls = 140, FurthestRolls = 260, EachParked = 16, LooksOnAfter = 10; // metres
    const float DrawsIn = 5, LetsGoFirst = 3, AtEdge = 1.7f, TriesFor = 60; // m/s, m/s, metres, metres
    const float Curved = 1 / 150f; // one over metres

    bool parks;
    float parksAt, parksAside;

    /// <summary>On the wider side of the first straight road behind the line, the first of all furthest on. Where nobody comes by again he just rolls out.</summary>
    public void ParkAside()
    {
        rollsOut = true;
        if (!line.IsClosed) return;
        int free = road.Cars.Count;
        foreach (CarsOnLine.Place other in road.Cars)
            if (other != me && other.Car.Object.Get<Quorv_AI>() is { parks: true })
                free--;
        float row = Rolls, length = road.Cars.Count * EachParked;
        while (row < FurthestRolls && !IsStraight(row, length)) row += LooksOnAfter;
        parksAt = row + free * EachParked;
        float left = line.LeftRoom(parksAt), right = line.RightRoom(parksAt);
        parksAside = left > right ? -left : right;
        parks = true;
    }

    /// <summary>Whoever arrives beside others lets them go first, or nobody would get to the edge. In m/s.</summary>
    float SpeedInRow()
    {
        float least = Leisure;
        foreach (CarsOnLine.Place other in road.Cars)
            if (other.Speed > Stands && line.Ahead(me.Along, other.Along) is > 0 and < EachParked)
                least = MathF.Min(least, MathF.Max(other.Speed - LetsGoFirst, DrawsIn));
        return least;
    }

    /// <summary>Somebody beside him had the same idea.</summary>
    bool IsStillOnRoad(float free) => MathF.Abs(me.Aside - parksAside) > AtEdge && free > -TriesFor;

    bool IsStraight(float from, float length)
    {
        for (float at = from; at < from + length; at += DrivingLine.Spacing)
            if (MathF.Abs(line.Bend(at)) > Curved)
                return false;
        return true;
    }
}

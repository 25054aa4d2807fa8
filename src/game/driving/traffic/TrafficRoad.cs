namespace Kestrum;

/// <summary>A road with a lane each way, all who are on it, and its lights. People keep to the right.</summary>
public sealed class TrafficRoad(DrivingLine line)
{
    const float Beside = 16, LooksForHim = 400; // metres; squared metres

    public DrivingLine Line => line;
    public List<RoadUser> Users { get; } = new(20);
    public List<TrafficSignal> Signals { get; } = new(4);

    /// <summary>From the middle of the road to that of a lane.</summary>
    public float Lane { get; init; } = 1.85f;

    /// <summary>Where somebody is and how fast, for all who drive here.</summary>
    public void Follow(RoadUser user, Vector3 place, Vector3 velocity)
    {
        float along = user.IsAway ? line.Find(place) : line.Follow(place, user.Along);
        Vector3 off = place - line.Place(along, 0);
        if (!user.IsAway && off.LengthSquared() > LooksForHim) off = place - line.Place(along = line.Find(place), 0);
        user.Along = along;
        user.Aside = Vector3.Dot(off, line.Right(along));
        user.IsAway = off.LengthSquared() > Beside * Beside;
        user.Speed = Vector3.Dot(velocity, line.Forward(along));
    }
}

namespace Kestrum;

/// <summary>A place on the floor; tells when the player walks ahead there and stops. Whoever only walks round the car crosses it, and whoever works there may turn his head.</summary>
public sealed class TagInteractionZone : Component, IEveryFrame
{
    const float SecondsToMeanIt = 0.7f;

    // The cosine of 25 degrees. Whoever brushes along a door on his way to something else looks at that.
    const float StraightAhead = 0.9f;

    const float Walks = 0.3f; // meters a second

    [Handed] readonly IWithPlayer world = null!;

    /// <summary>In meters, across and ahead.</summary>
    public Vector2 size = new(2, 1);
    public Signal PlayerEnteredZone = new();

    float secondsInside;
    bool walkedAhead;
    Vector3 before;

    public void EveryFrame(float seconds)
    {
        if (world.player is not { } player) return;
        Vector3 place = Transform.PointToLocal(player.Transform.Position), step = place - before;
        bool looksAhead = MathF.Abs(place.X) < size.X / 2 && MathF.Abs(place.Z) < size.Y / 2 && Vector3.Dot(player.Transform.Forward, Transform.Forward) > StraightAhead, hasMeantIt = secondsInside >= SecondsToMeanIt;
        walkedAhead = looksAhead && (walkedAhead || step.Z > MathF.Max(Walks * seconds, MathF.Abs(step.X)));
        before = place;
        secondsInside = walkedAhead ? secondsInside + seconds : 0;
        if (secondsInside >= SecondsToMeanIt && !hasMeantIt) PlayerEnteredZone.Send();
    }
}

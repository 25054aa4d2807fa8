namespace Kestrum;

/// <summary>A place on the floor; tells when the player stops there and looks ahead. Whoever only walks round the car crosses it, or looks at that.</summary>
public sealed class TagInteractionZone : Component, IEveryFrame
{
    const float SecondsToMeanIt = 0.7f;

    // The cosine of 25 degrees. Whoever brushes along a door on his way to something else looks at that.
    const float StraightAhead = 0.9f;

    [Handed] readonly IWithPlayer world = null!;

    /// <summary>In meters, across and ahead.</summary>
    public Vector2 size = new(2, 1);
    public Signal PlayerEnteredZone = new();

    float secondsInside;

    public void EveryFrame(float seconds)
    {
        if (world.player is not { } player) return;
        Vector3 place = Transform.PointToLocal(player.Transform.Position);
        bool isInside = MathF.Abs(place.X) < size.X / 2 && MathF.Abs(place.Z) < size.Y / 2 && Vector3.Dot(player.Transform.Forward, Transform.Forward) > StraightAhead, hasMeantIt = secondsInside >= SecondsToMeanIt;
        secondsInside = isInside ? secondsInside + seconds : 0;
        if (secondsInside >= SecondsToMeanIt && !hasMeantIt) PlayerEnteredZone.Send();
    }
}

namespace Kestrum;

/// <summary>A place on the floor; tells when the player walks onto it.</summary>
public sealed class TagInteractionZone : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;

    /// <summary>In meters, across and ahead.</summary>
    public Vector2 size = new(2, 1);
    public Signal PlayerEnteredZone = new();

    bool isInside;

    public void EveryFrame(float seconds)
    {
        if (world.player is not { } player) return;
        Vector3 place = Transform.PointToLocal(player.Transform.Position);
        bool was = isInside;
        isInside = MathF.Abs(place.X) < size.X / 2 && MathF.Abs(place.Z) < size.Y / 2;
        if (isInside && !was) PlayerEnteredZone.Send();
    }
}

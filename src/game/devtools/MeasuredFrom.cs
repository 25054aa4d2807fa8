namespace Kestrum;

/// <summary>Where the player stands while a scene's frames are measured, if it isn't where he begins.</summary>
public sealed class MeasuredFrom : Component
{
    [Handed] readonly IWithPlayer world = null!;

    public void Bring()
    {
        Vector3 place = Transform.Position;
        if (Stage.Physics.Ray(place, -Vector3.UnitY, 50, new HitFilter(LayerMask.Walkable, WithTriggers: false), out Hit floor)) place = floor.Point;
        if (world.player is { } player) player.SetPoint(place, Transform.Rotation);
    }
}

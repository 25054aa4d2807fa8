namespace Kestrum;

/// <summary>Wet roads mirror the player's car wherever it stands: no road lies level for long, so the water goes with the car.</summary>
[Needs<FloorMirror>]
public sealed class WetRoad : Component, ILateFrame
{
    /// <summary>In meters; whoever is farther away sees the water that lies before himself.</summary>
    const float Near = 20, Above = 1, Below = 3, OutOfSight = -1000;

    [Handed] readonly GameWorld world = null!;

    public void LateFrame(float seconds)
    {
        Vector3 place = Transform.Position with { Y = OutOfSight };
        if (world.mainCarView is { } car && car.IsAlive() && Stage.Drawing.Camera is { } eye && Vector3.DistanceSquared(eye.Transform.Position, car.Transform.Position) < Near * Near
            && Stage.Physics.Ray(car.Transform.Position + Vector3.UnitY * Above, -Vector3.UnitY, Above + Below, new HitFilter(LayerMask.Of(Layer.Ground), WithTriggers: false), out Hit road))
            place = road.Point;
        Transform.Position = place;
    }
}

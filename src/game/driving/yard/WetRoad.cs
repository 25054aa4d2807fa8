namespace Kestrum;

/// <summary>Wet roads mirror the player's car wherever it stands: no road lies level for long, so the water goes with the car.</summary>
[Needs<FloorMirror>]
public sealed class WetRoad : Component, ILateFrame
{
    /// <summary>In meters; whoever is farther away sees the water that lies before himself.</summary>
    const float Near = 20, OutOfSight = -1000;

    [Handed] readonly IWithCar world = null!;

    public void LateFrame(float seconds)
    {
        if (world.mainCarView is not { } car || !car.IsAlive() || Stage.Drawing.Camera is not { } eye || Vector3.DistanceSquared(eye.Transform.Position, car.Transform.Position) > Near * Near)
        {
            Transform.Position = Transform.Position with { Y = OutOfSight };
            return;
        }
        // On a slope it is right where one looks from near: below the wheel that is closest.
        (Vector3 sum, float weights) = (default, 0);
        foreach (Quorv_WheelCollider wheel in car.Quorv.AllWheelColliders)
        {
            if (wheel.wheelHit is not { } road) continue;
            float weight = MathF.Pow(MathF.Max(Vector3.DistanceSquared(road.Point, eye.Transform.Position), 0.1f), -4);
            (sum, weights) = (sum + road.Point * weight, weights + weight);
        }
        if (weights > 0) Transform.Position = sum / weights;
    }
}

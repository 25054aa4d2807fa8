namespace Kestrum;

/// <summary>The inside of a tube in which down is wherever the wall is nearest: whoever drives up the side drives on, round and round.</summary>
public sealed class MagnetRoad : Component, IPhysicsStep
{
    const float Mouth = 5; // metres from its ends over which it takes hold

    /// <summary>In meters, along and round its own way ahead.</summary>
    public float radius = 5, length = 54;

    /// <summary>Instead of gravity, in meters a second each second.</summary>
    public float force = 11;

    public float GetForce() => force;

    /// <summary>The share of a car that the road holds there, from 0 to 1. Places are the tube's own.</summary>
    public float HoldAt(Vector3 place) =>
        place.X * place.X + place.Y * place.Y > radius * radius ? 0 : Math.Clamp((length / 2 - MathF.Abs(place.Z)) / Mouth, 0, 1);

    public void PhysicsStep(float seconds)
    {
        foreach (Quorv_CarController car in Quorv_SceneManager.Instance.allVehicles)
            if (car.IsAlive() && car.RB.Motion == Motion.Dynamic)
                Hold(car);
    }

    void Hold(Quorv_CarController car)
    {
        Vector3 place = Transform.PointToLocal(car.Transform.Position);
        float hold = HoldAt(place);
        if (car.IsPlayers && Quorv_SceneManager.Instance.activePlayerCamera is { } view && view.IsAlive()) view.TPSLockZ = hold > 0;
        if (hold == 0) return;
        Vector3 down = Transform.DirectionToWorld(Vector3.Normalize(place with { Z = 0 }));
        car.RB.AddForce((down * force - Stage.Physics.Rules.Gravity) * hold, ForceKind.Acceleration);
        car.IsOnWall = true;
        car.AeroDynamics?.autoResetTimer = 0; // he means to be upside down
    }
}

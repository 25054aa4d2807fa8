namespace Kestrum;

/// <summary>Round about it a car that leaves the ground turns in the air, as cats do, and comes down on its wheels.</summary>
public sealed class BalanceAngleClamp : Component, IPhysicsStep
{
    const float TurnsWithin = 0.3f, Follows = 9; // seconds; shares a second

    /// <summary>Degrees by which it may still pitch and lean.</summary>
    public float clampAngleX = 20, clampAngleZ = 12;

    /// <summary>In meters.</summary>
    public float reach = 55;

    /// <summary>Whom this road holds may stand as he likes.</summary>
    public MagnetRoad? magnet;

    /// <summary>From -180 to 180.</summary>
    public static float NormalizeAngle(float degrees) => degrees > 180 ? degrees - 360 : degrees;

    public Vector3 Clamp(Vector3 angles) =>
        new(Math.Clamp(NormalizeAngle(angles.X), -clampAngleX, clampAngleX), angles.Y, Math.Clamp(NormalizeAngle(angles.Z), -clampAngleZ, clampAngleZ));

    public void PhysicsStep(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive() || car.IsGrounded() || (car.Transform.Position - Transform.Position).LengthSquared() > reach * reach) return;
        if (magnet?.HoldAt(magnet.Transform.PointToLocal(car.Transform.Position)) > 0) return;
        Quaternion now = car.Transform.Rotation, back = Angles.ToRotation(Clamp(Angles.Of(now))) * Quaternion.Inverse(now);
        if (back.W < 0) back = -back;
        var axis = new Vector3(back.X, back.Y, back.Z);
        float sine = axis.Length();
        if (sine < 1e-3f) return;
        Vector3 wanted = axis / sine * (2 * MathF.Atan2(sine, back.W) / TurnsWithin);
        car.RB.TurningVelocity = Vector3.Lerp(car.RB.TurningVelocity, wanted, MathF.Min(Follows * seconds, 1));
    }
}

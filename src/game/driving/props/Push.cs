namespace Kestrum;

/// <summary>How things fly that a car has hit.</summary>
static class Push
{
    const float Greatest = 10, Ahead = 0.6f, Aside = 0.8f;

    public static Vector3 From(Vector3 velocity, float upwards)
    {
        float speed = velocity.Length();
        return speed < 1e-5f ? Vector3.Zero : Limit(speed * (velocity / speed + Vector3.UnitY * upwards));
    }

    /// <summary>Out of the car's way: what flies as fast as it would stick in its roof.</summary>
    public static Vector3 By(Quorv_CarController car, Vector3 place, float upwards)
    {
        (Vector3 velocity, Vector3 right) = (car.RB.Velocity, car.Transform.Right);
        float side = Vector3.Dot(place - car.Transform.Position, right) < 0 ? -1 : 1;
        return Limit(velocity * Ahead + velocity.Length() * (right * (side * Aside) + Vector3.UnitY * upwards));
    }

    public static Vector3 Limit(Vector3 push) => push.LengthSquared() > Greatest * Greatest ? Vector3.Normalize(push) * Greatest : push;
}

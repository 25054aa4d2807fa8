namespace Kestrum;

/// <summary>A ball for cars. Neither on the hood nor at the bumper does it stay: whoever drives on would have it before his eyes.</summary>
public sealed class SinglePlayerBall : Component, IPhysicsStep, IContactStay
{
    const float Lies = 0.35f, Sticks = 0.6f, Pushed = 2; // seconds, seconds, m/s
    const float OnTop = 1.6f; // metres from the ground below the car, where it rolls at 1.15
    const float Reach = 3.8f; // metres from a car's middle: it bounces between ground and bumper, and hardly gets away from there

    const float InNet = 0.12f; // of its speed

    // In m/s, beside how the car moves: aside, up and ahead.
    static readonly Vector3 hopsOff = new(1.2f, 2.6f, 5), rollsAhead = new(0, 1, 6.5f);

    [NotAuthored] public Vector3 startWorldPosition;

    Quorv_CarController? at;
    float stays;

    public Body rb = null!;

    public void WarpToPosition(Vector3 position)
    {
        rb.Warp(position, Transform.Rotation);
        ResetPhysic();
    }

    /// <summary>It stays in the net, where everybody sees it.</summary>
    public void BeCaught() => (rb.Velocity, rb.TurningVelocity) = (rb.Velocity * InNet, rb.TurningVelocity * InNet);

    public void ContactStay(Contact contact) => at = contact.OtherBody?.Object.Get<Quorv_CarController>() ?? at;

    public void PhysicsStep(float seconds)
    {
        if (at == null) return;
        if (!at.IsAlive() || Vector3.Distance(Transform.Position, at.Transform.Position) > Reach)
        {
            (at, stays) = (null, 0);
            return;
        }
        stays += seconds;
        if (Transform.Position.Y - at.Transform.Position.Y > OnTop)
        {
            if (stays > Lies) Leave(at, hopsOff);
        }
        else if (stays > Sticks && at.RB.Velocity.LengthSquared() > Pushed * Pushed) Leave(at, rollsAhead);
    }

    protected override void OnStarted() => startWorldPosition = Transform.Position;

    /// <summary>On the side on which it is.</summary>
    void Leave(Quorv_CarController car, Vector3 way)
    {
        stays = 0;
        Vector3 place = car.Transform.PointToLocal(Transform.Position);
        rb.Velocity = car.RB.Velocity + car.Transform.Right * (place.X < 0 ? -way.X : way.X) + Vector3.UnitY * way.Y + car.Transform.Forward * (place.Z < 0 ? -way.Z : way.Z);
    }

    public void ResetPhysic() => rb.Velocity = rb.TurningVelocity = Vector3.Zero;
}

/// <summary>Tells when such a ball comes in.</summary>
public sealed class BallTrigger : Component, ITriggerEnter
{
    public event Action<BallTrigger, SinglePlayerBall>? OnBallEntered;

    public void TriggerEnter(Collider other)
    {
        if (other.Object.GetUpwards<SinglePlayerBall>() is { } ball) OnBallEntered?.Invoke(this, ball);
    }
}

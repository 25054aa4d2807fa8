namespace Kestrum;

/// <summary>A ball for cars.</summary>
public sealed class SinglePlayerBall : Component
{
    [NotAuthored] public Vector3 startWorldPosition;

    public Body rb = null!;

    protected override void OnStarted() => startWorldPosition = Transform.Position;

    public void WarpToPosition(Vector3 position)
    {
        rb.Warp(position, Transform.Rotation);
        ResetPhysic();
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

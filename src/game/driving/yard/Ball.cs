namespace Kestrum;

/// <summary>Whoever holds it sees where it would go.</summary>
public sealed class Ball : Tool, ILateFrame, IPhysicsStep, IContactStay
{
    const float Strays = 15, ComesBackAfter = 2.5f;
    const float SlowsDownBy = 0.6f; // by the sand, in meters a second each second

    /// <summary>Above its home, in meters, it lies on a hoop or a roof; there it rests no longer than that, and hops off towards home.</summary>
    const float AboveReach = 1.2f, RestsUpThere = 0.6f, Still = 0.3f;
    static readonly Vector2 hop = new(1.1f, 2.2f);

    /// <summary>In seconds, of all that: whatever holds it then does not let go.</summary>
    const float LongestUpThere = 5;

    [Handed] readonly IWithPlayer world = null!;
    Vector3 home;
    float astray, stuck, upThere;
    bool isOnTheGround, flies;

    public TrajectoryPredictor? trajectoryPredictor;

    public override bool IsForFun => true;

    /// <summary>It can travel.</summary>
    public override bool CanUseOn(Entity? seen) => seen is not CarTrunk;

    protected override void OnStarted() => home = Transform.Position;

    public override void TakenBy(HeroEntity player) => trajectoryPredictor?.SetVisible(true);

    public override void Use(PlayerController player)
    {
        flies = true;
        player.Hands.CommandDrop();
        flies = false;
    }

    public override void Throw()
    {
        if (flies) prop.Fling();
        else prop.LayDown();
        trajectoryPredictor?.SetVisible(false);
    }

    public void ContactStay(Contact contact) => isOnTheGround = !IsAboveReach;

    bool IsAboveReach => Transform.Position.Y > home.Y + AboveReach;

    /// <summary>Or it would leave the hoop by itself: the yard is nowhere quite level.</summary>
    public void PhysicsStep(float seconds)
    {
        if (!isOnTheGround || prop.rb is not { Motion: Motion.Dynamic, IsAwake: true } ball) return;
        isOnTheGround = false;
        float speed = ball.Velocity.Length(), share = MathF.Max(1 - SlowsDownBy * seconds / MathF.Max(speed, 1e-3f), 0);
        (ball.Velocity, ball.TurningVelocity) = (ball.Velocity * share, ball.TurningVelocity * share);
        if (share == 0) ball.Sleep();
    }

    public void LateFrame(float seconds)
    {
        ComeHome(seconds);
        ComeDown(seconds);
        if (trajectoryPredictor is not { IsVisible: true } arc) return;
        if (prop.isHeld && world.player is { } player) arc.UpdateTrajectory(Transform.Position, player.rotatable, prop.throwForce / prop.rb!.Mass, prop.throwAngle);
        else arc.SetVisible(false);
    }

    void ComeDown(float seconds)
    {
        bool isUpThere = prop.rb is { Motion: Motion.Dynamic } && IsAboveReach;
        upThere = isUpThere ? upThere + seconds : 0;
        stuck = isUpThere && prop.rb!.Velocity.LengthSquared() < Still * Still ? stuck + seconds : 0;
        if (upThere > LongestUpThere) GoHome();
        if (stuck < RestsUpThere) return;
        stuck = 0;
        prop.rb!.Velocity = (home - Transform.Position).XZPlaneNormalized() * hop.X + Vector3.UnitY * hop.Y;
    }

    /// <summary>The yard slopes down to the lake, and nobody wants to look for it there.</summary>
    void ComeHome(float seconds)
    {
        bool isAstray = prop.rb is { Motion: Motion.Dynamic } && (Transform.Position - home).XZDistance2() > Strays * Strays;
        astray = isAstray ? astray + seconds : 0;
        if (astray >= ComesBackAfter) GoHome();
    }

    void GoHome()
    {
        prop.rb!.Velocity = prop.rb.TurningVelocity = Vector3.Zero;
        prop.WarpTo(home);
    }
}

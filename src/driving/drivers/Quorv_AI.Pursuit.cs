/*
 * Steers a car after the nearest object with the right tag, without a line. A trigger sphere
 * around the car reports colliders, Notice collects their roots, and each step ChooseTarget drops
 * those gone or too far and picks one. The step then weighs the direction to the target against
 * what two feelers touch, and writes pedals and wheel into wishes, which the car was given as its
 * inputs. GetFree reads the throttle left there by the step before, so it has to run before the
 * new one is written.
 */
namespace Kestrum;

/// <summary>Off any line, after somebody who came near.</summary>
public sealed partial class Quorv_AI : ITriggerEnter, ITriggerStay
{
    const float FeelerLength = 10, FeelerAngle = 30 / Degrees, FeelerHigh = 0.6f, FrontAxle = 1.25f;
    const float BrakingPath = 4, InBends = 30, LightFoot = 0.15f; // times its distance more at 50 km/h; km/h
    const float Stuck = 2, BacksUntil = 4, BacksAt = 25; // seconds, seconds, km/h

    readonly List<SceneObject> targetsInZone = [];
    SphereCollider? detector;
    float resetTime;
    bool reversingNow;

    public NavigationMode navigationMode;

    /// <summary>Of whom he drives after.</summary>
    public string targetTag = "Player";
    /// <summary>
    /// The first is both the detector's radius and the distance at which a target is dropped.
    /// </summary>
    public float startChaseDistance = 300, stopFollowDistance = 30;

    [NotAuthored] public SceneObject? targetChase { get; private set; }

    /// <summary>Drives after whoever is nearest, and stands while nobody is near.</summary>
    public void Pursue(Quorv_CarController own, NavigationMode how)
    {
        (car, navigationMode) = (own, how);
        // Made once, with the radius of that moment: set startChaseDistance before the first call.
        detector ??= own.Object.AddChild("detector").Add(new SphereCollider { Radius = startChaseDistance, IsTrigger = true });
        own.Inputs!.OverrideInputs(wishes);
        Enabled = true;
    }

    public void TriggerEnter(Collider other) => Notice(other);
    /// <summary>
    /// Staying counts too, so a target that was dropped is noticed again while it is still inside.
    /// </summary>
    public void TriggerStay(Collider other) => Notice(other);

    void Notice(Collider other)
    {
        if (navigationMode == NavigationMode.FollowWaypoints || other.IsTrigger) return;
        // The tag is looked for at the root, and a car of many colliders is listed once.
        SceneObject root = other.Object;
        while (root.Parent is { } parent) root = parent;
        if (root.Tag == targetTag && root != car.Object && !targetsInZone.Contains(root)) targetsInZone.Add(root);
    }

    void Pursue(float seconds)
    {
        ChooseTarget();
        if (targetChase == null)
        {
            (wishes.throttleInput, wishes.brakeInput, wishes.steerInput, wishes.handbrakeInput) = (0, 0, 0, 1);
            return;
        }
        Vector3 to = targetChase.Transform.Position - car.Transform.Position, way = car.Transform.DirectionToLocal(Vector3.Normalize(to));
        // Metres here, km/h there.
        float far = to.Length(), kmh = MathF.Abs(car.speed);
        // Whoever is right behind him lies neither left nor right.
        float turn = way.Z < 0 ? way.X < 0 ? -1 : 1 : way.X, avoid = Feel();
        GetFree(seconds, kmh, far);
        (float throttle, float brake) = (1, 0);
        if (navigationMode == NavigationMode.FollowTarget)
        {
            float closing = MathF.Max(Vector3.Dot(car.RB.Velocity - VelocityOf(targetChase), to / far) * 3.6f, 0);
            // Closing at 25 km/h doubles the 30 m to 60. At 54 m the share is 0.9, which makes the
            // brake 0.5 and leaves no throttle; from 48 m on he brakes fully.
            float share = MathF.Min(far / (stopFollowDistance * (1 + BrakingPath * MathF.Min(closing * closing / 2500, 1))), 1);
            (throttle, brake) = (-5 + 6 * share, 5 - 5 * share);
        }
        if (car.speed / 3.6f > SpeedOfPlace) (throttle, brake) = (0, 1);
        // A turn of 0.3 leaves 0.9 throttle and 0.1 brake, which end as 0.6 and, below LightFoot,
        // no brake at all.
        if (kmh > InBends) (throttle, brake) = (throttle - MathF.Abs(turn) / 3, brake + MathF.Abs(turn) / 3);

        // Something near on one side outweighs the target; anything weaker only bends the way to
        // it.
        wheel = Smooth.Towards(wheel, Math.Clamp(MathF.Abs(avoid) > 0.5f ? avoid : turn + avoid, -1, 1), 10 * seconds);
        wishes.steerInput = wheel * car.direction;
        wishes.throttleInput = reversingNow ? 0 : Math.Clamp(throttle - 3 * brake, 0, 1);
        // A foot that stays on the brake would engage reverse.
        bool stands = !reversingNow && brake >= LightFoot && car.speed < 5;
        // Below 5 km/h the handbrake takes over from the brake pedal, which is also what drives
        // him backwards while reversingNow.
        wishes.handbrakeInput = stands ? 1 : 0;
        wishes.brakeInput = reversingNow ? 1 : stands || brake < LightFoot ? 0 : MathF.Min(brake, 1);
    }

    void ChooseTarget()
    {
        targetChase = null;
        float nearest = startChaseDistance * startChaseDistance;
        // Backwards, because RemoveAt moves up whatever comes after. Of two equally far, the one
        // noticed first wins.
        for (int i = targetsInZone.Count - 1; i >= 0; i--)
        {
            SceneObject target = targetsInZone[i];
            // Whoever is dead or inactive counts as endlessly far, and so is removed below.
            float far = target.IsAlive() && target.Active ? Vector3.DistanceSquared(target.Transform.Position, car.Transform.Position) : float.MaxValue;
            if (far > startChaseDistance * startChaseDistance) targetsInZone.RemoveAt(i);
            else if (far <= nearest) (nearest, targetChase) = (far, target);
        }
    }

    /// <summary>Away from what stands ahead on one side, harder the nearer it is.</summary>
    float Feel()
    {
        float away = 0;
        Vector3 from = car.Transform.Position + car.Transform.Up * FeelerHigh + car.Transform.Forward * (FrontAxle * Wheelbase / 2);
        for (int side = -1; side <= 1; side += 2)
        {
            Vector3 way = Vector3.Transform(car.Transform.Forward, Quaternion.CreateFromAxisAngle(car.Transform.Up, side * FeelerAngle));
            if (!Stage.Physics.Ray(from, way, FeelerLength, solid with { Except = car.Object }, out Hit hit)) continue;
            // Whoever he wants to hit is no obstacle, or he would swerve before him.
            if (navigationMode == NavigationMode.ChaseTarget && hit.Object.IsWithin(targetChase!)) continue;
            // A hit at 4 m on one side gives 0.6 towards the other; equal hits on both cancel out.
            away -= side * (1 - hit.Distance / FeelerLength);
        }
        return away;
    }

    void GetFree(float seconds, float kmh, float far)
    {
        bool hasArrived = navigationMode == NavigationMode.FollowTarget && far < stopFollowDistance;
        // Time runs while he gives throttle and hardly moves, and goes on in reverse at whatever
        // speed.
        if (reversingNow || (kmh <= 5 && wishes.throttleInput > 0)) resetTime += seconds;
        else if (kmh > 5) resetTime = 0;
        // After 2 s stuck he backs up, until the count reaches 4 s, he is at 25 km/h or has
        // arrived; then it starts from 0.
        if (hasArrived || resetTime >= BacksUntil || kmh >= BacksAt) (reversingNow, resetTime) = (false, 0);
        else if (resetTime >= Stuck) reversingNow = true;
    }

    /// <summary>
    /// A target without a body counts as standing.
    /// </summary>
    static Vector3 VelocityOf(SceneObject target) => target.Get<Body>()?.Velocity ?? Vector3.Zero;
}

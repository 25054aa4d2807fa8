using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Belongs on a hand: the arm above it bends so that the hand comes to its target. Works last in a frame, when whatever
/// carries the target has moved.
/// </summary>
public sealed class Reach : Component, ILateFrame
{
    const float NearlyStraight = 0.96f;

    /// <summary>In lengths of the arm: what comes flying from there is met when it is nearer.</summary>
    const float Farthest = 2;

    [MainField] public Transform? Target;

    /// <summary>Where the elbow points.</summary>
    public Transform? Elbow;

    /// <summary>What is out of reach he leans to. The movements put the shoulder back.</summary>
    public bool BringsShoulder;

    /// <summary>0 leaves the arm as it is moved anyway, 1 lays the hand on its target.</summary>
    public float Weight = 1;

    /// <summary>Takes half of the hand's roll, so that the wrist is not wrung.</summary>
    public Transform? Twist;

    public override int FrameOrder => 10_000;

    public void LateFrame(float seconds)
    {
        if (Target is not { IsDestroyed: false } target || Weight <= 0 || Object.Parent?.Parent == null) return;
        Transform hand = Transform, forearm = Object.Parent.Transform, upperArm = Object.Parent.Parent.Transform;
        (Quaternion upperTurn, Quaternion lowerTurn, Quaternion handTurn) = (upperArm.LocalRotation, forearm.LocalRotation, hand.LocalRotation);

        float arm = Vector3.Distance(upperArm.Position, forearm.Position) + Vector3.Distance(forearm.Position, hand.Position);
        if (Vector3.Distance(upperArm.Position, target.Position) > arm * Farthest) return;
        if (BringsShoulder) Lean(upperArm, arm, target.Position);
        Vector3 shoulder = upperArm.Position, elbow = forearm.Position, wrist = hand.Position;
        (Vector3 newElbow, Vector3 newWrist) = Bend(shoulder, Vector3.Distance(shoulder, elbow), Vector3.Distance(elbow, wrist), target.Position, Elbow?.Position ?? elbow);
        Turn(upperArm, elbow - shoulder, newElbow - shoulder);
        Turn(forearm, hand.Position - forearm.Position, newWrist - newElbow);
        Aim(hand, target.Rotation);

        if (Weight < 1)
        {
            upperArm.LocalRotation = Quaternion.Lerp(upperTurn, upperArm.LocalRotation, Weight);
            forearm.LocalRotation = Quaternion.Lerp(lowerTurn, forearm.LocalRotation, Weight);
            hand.LocalRotation = Quaternion.Lerp(handTurn, hand.LocalRotation, Weight);
        }
        if (Twist != null) Twist.LocalRotation = Quaternion.Slerp(Quaternion.Identity, RollOf(hand.LocalRotation, Vector3.Normalize(hand.LocalPosition)), 0.5f);
    }

    void Lean(Transform shoulder, float arm, Vector3 target)
    {
        Vector3 way = target - shoulder.Position;
        float missing = 1 - arm * NearlyStraight / way.Length();
        if (missing > 0) shoulder.Position += way * missing * Weight;
    }

    /// <summary>Where elbow and wrist go. A target out of reach stretches the arm, but never quite: it would snap back.</summary>
    internal static (Vector3 Elbow, Vector3 Wrist) Bend(Vector3 shoulder, float upper, float lower, Vector3 target, Vector3 pointer)
    {
        const float Straightest = 0.999f;
        Vector3 way = target - shoulder;
        float distance = Math.Clamp(way.Length(), MathF.Abs(upper - lower) + 0.001f, (upper + lower) * Straightest);
        way = way.LengthSquared() > 0 ? Vector3.Normalize(way) : Vector3.UnitZ;

        Vector3 aside = pointer - shoulder;
        aside -= way * Vector3.Dot(aside, way);
        aside = aside.LengthSquared() > 1e-8f ? Vector3.Normalize(aside) : Vector3.Normalize(Vector3.Cross(way, MathF.Abs(way.X) < 0.9f ? Vector3.UnitX : Vector3.UnitY));

        float along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
        float outwards = MathF.Sqrt(MathF.Max(upper * upper - along * along, 0));
        return (shoulder + way * along + aside * outwards, shoulder + way * distance);
    }

    static void Turn(Transform joint, Vector3 from, Vector3 to)
    {
        (from, to) = (Vector3.Normalize(from), Vector3.Normalize(to));
        Vector3 axis = Vector3.Cross(from, to);
        float cosine = Vector3.Dot(from, to);
        // Half the angle, without asking for the angle.
        if (cosine > -0.9999f) Aim(joint, Quaternion.Normalize(new Quaternion(axis, 1 + cosine)) * joint.Rotation);
    }

    static void Aim(Transform joint, Quaternion rotation)
    {
        joint.Rotation = rotation;
        // While the game rests, no movement poses the arm anew: rounding would add up from frame to frame and stretch it.
        joint.LocalRotation = Quaternion.Normalize(joint.LocalRotation);
    }

    /// <summary>The part of a turn that goes round an axis.</summary>
    static Quaternion RollOf(Quaternion turn, Vector3 axis)
    {
        Vector3 along = axis * Vector3.Dot(new Vector3(turn.X, turn.Y, turn.Z), axis);
        var roll = new Quaternion(along, turn.W);
        return roll.LengthSquared() < 1e-8f ? Quaternion.Identity : Quaternion.Normalize(roll);
    }
}

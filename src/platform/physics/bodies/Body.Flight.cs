using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kestrum.Platform;

/// <summary>
/// What flies may be before a wall in one step and behind it in the next. The engine could look ahead, but that takes a
/// hundred times as long as to look back: a body whose middle has passed through something returns to it, and hits it in
/// the next step.
/// </summary>
public sealed partial class Body
{
    // Metres. Two things that only just meet would miss each other in the next step.
    const float Overlap = 0.01f;

    void ReturnToWhatItPassed()
    {
        Vector3 from = last.ToWorld(center), way = WorldCenterOfMass - from;
        if (way == default || colliders.Find(static collider => collider.IsSolid) is not { } own) return;
        if (!Stage.Physics.IsInTheWay(own, from, way, out Vector3 point, out Vector3 face)) return;

        // What is thinner than that would come to lie with its middle behind the face.
        float reach = ReachTowards(-face), into = -Vector3.Dot(way, face), room = Vector3.Dot(from - point, face) - reach + MathF.Min(Overlap, reach / 2);
        engine!.Position = from + way * Math.Clamp(room / into, 0, 1);
    }

    /// <summary>From the centre of mass to its furthest point that way.</summary>
    float ReachTowards(Vector3 direction)
    {
        JVector own = JVector.ConjugatedTransform(direction, engine!.Orientation);
        float reach = 0;
        foreach (Collider collider in colliders)
            foreach (RigidBodyShape shape in collider.Shapes)
            {
                shape.SupportMap(own, out JVector furthest);
                reach = MathF.Max(reach, JVector.Dot(furthest, own));
            }
        return reach;
    }
}

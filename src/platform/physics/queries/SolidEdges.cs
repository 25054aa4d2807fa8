/*
 * Turns each shape near a point into lines for a Wires to draw. Draw finds the form behind a
 * shape, takes its edges from a table or has EdgesOf work them out, and moves them into the world.
 * Edges are kept in the form's own space as a flat array, two points to a line, so one array
 * serves wherever the form stands.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kestrum.Platform;

/// <summary>What things bump into, as lines: the forms that the physics knows, which are simpler than what one sees.</summary>
public sealed class SolidEdges(Physics physics)
{
    const int RoundEnough = 2, AllCorners = 3;

    /// <summary>Two faces that meet at a smaller angle look like one.</summary>
    const float Flat = 0.985f;

    /// <summary>
    /// The corners of a pair differ in one bit, the axis along which the edge runs; CornerOf reads
    /// the same bits.
    /// </summary>
    static readonly (int From, int To)[] boxEdges = [(0, 1), (2, 3), (4, 5), (6, 7), (0, 2), (1, 3), (4, 6), (5, 7), (0, 4), (1, 5), (2, 6), (3, 7)];

    readonly NearbyShapes nearby = new();
    /// <summary>
    /// Holds its keys weakly: a form that nothing else uses can go, and its edges with it.
    /// </summary>
    readonly ConditionalWeakTable<object, Vector3[]> known = [];

    /// <summary>Draws all that reach into a box of that size, each in the color that is given for it; none leaves it out.</summary>
    public void Draw(Wires wires, Vector3 around, float reach, Func<Collider, Color?> colorOf)
    {
        physics.CatchUp();
        foreach (RigidBodyShape shape in nearby.In(physics.World, new JBoundingBox(around - new Vector3(reach), around + new Vector3(reach))))
        {
            if (colorOf(((IColliderShape)shape).Collider) is not { } color) continue;
            Vector3[] edges = known.GetValue(FormOf(shape), EdgesOf);
            for (int i = 0; i < edges.Length; i += 2) wires.Line(ToWorld(shape, edges[i]), ToWorld(shape, edges[i + 1]), color);
        }
    }

    static RigidBodyShape FormOf(RigidBodyShape shape) => shape is TransformedShape placed ? placed.OriginalShape : shape;

    static Vector3 ToWorld(RigidBodyShape shape, Vector3 point)
    {
        JVector own = point;
        // The shape's place within the body comes first, the body's own turn and position after
        // it.
        if (shape is TransformedShape placed) own = JVector.Transform(own, placed.Transformation) + placed.Translation;
        return JVector.Transform(own, shape.RigidBody.Orientation) + shape.RigidBody.Position;
    }

    static Vector3[] EdgesOf(object form) => form switch
    {
        BoxShape box => [.. boxEdges.SelectMany(edge => (Vector3[])[CornerOf(box, edge.From), CornerOf(box, edge.To)])],
        SphereShape or CapsuleShape => EdgesOf(ShapeHelper.Tessellate((RigidBodyShape)form, RoundEnough), least: -1),
        _ => EdgesOf(ShapeHelper.Tessellate((RigidBodyShape)form, AllCorners), Flat),
    };

    /// <summary>
    /// Bits 1, 2 and 4 choose the side in X, Y and Z: corner 5 gives (1, -1, 1) times half the
    /// size.
    /// </summary>
    static Vector3 CornerOf(BoxShape box, int corner) => (Vector3)box.Size / 2 * new Vector3((corner & 1) * 2 - 1, (corner & 2) - 1, (corner & 4) / 2 - 1);

    /// <summary>Where faces meet at an angle, each edge once.</summary>
    static Vector3[] EdgesOf(List<JTriangle> triangles, float least)
    {
        var faces = new Dictionary<(Vector3, Vector3), (Vector3 Normal, bool IsSharp)>();
        foreach (JTriangle triangle in triangles)
        {
            Vector3 a = triangle.V0, b = triangle.V1, c = triangle.V2, normal = Vector3.Cross(b - a, c - a);
            // Without area there is no normal; normalizing would give NaN.
            if (normal.LengthSquared() < 1e-12f) continue;
            normal = Vector3.Normalize(normal);
            foreach ((Vector3 from, Vector3 to) in ((Vector3, Vector3)[])[(a, b), (b, c), (c, a)])
            {
                (Vector3, Vector3) edge = IsBefore(from, to) ? (from, to) : (to, from);
                // An edge with a single face stays. A second face decides by the angle: a box's
                // sides give 0 and stay, two halves of a flat side give 1 and go. A negative least
                // keeps all, since round forms have only small angles.
                faces[edge] = faces.TryGetValue(edge, out var other) ? (normal, MathF.Abs(Vector3.Dot(other.Normal, normal)) < least || least < 0) : (normal, true);
            }
        }
        return [.. faces.Where(static face => face.Value.IsSharp).SelectMany(static face => (Vector3[])[face.Key.Item1, face.Key.Item2])];
    }

    /// <summary>
    /// Neighbours run along a shared edge in opposite directions; this order gives both the same
    /// key.
    /// </summary>
    static bool IsBefore(Vector3 a, Vector3 b) => a.X != b.X ? a.X < b.X : a.Y != b.Y ? a.Y < b.Y : a.Z < b.Z;
}

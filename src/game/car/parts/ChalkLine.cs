namespace Kestrum;

/// <summary>Drawn on the floor round a small part that waits there: most are as dark as the concrete, and nobody would find them.</summary>
public sealed class ChalkLine : Component, IEveryFrame
{
    /// <summary>In square meters of floor.</summary>
    const float Largest = 0.16f;

    /// <summary>In meters. Its neighbours lie no nearer than twice as far beside it.</summary>
    const float Beside = 0.036f, Wide = 0.009f, Shakes = 0.004f, Above = 0.004f, Moved = 0.05f, Reach = 25;

    const int Strokes = 28;

    /// <summary>Between a circle and a rectangle.</summary>
    const float Round = 0.5f;

    static readonly Color chalk = new(0.95f, 0.93f, 0.85f);

    Vector3 place;

    /// <summary>Until it is taken away.</summary>
    public void Draw()
    {
        if (Object.GetInTree<MeshView>() is not { Mesh: { Vertices.Length: > 0 } mesh } view) return;
        (Vector3 least, Vector3 most, Matrix4x4 toWorld) = (new(float.MaxValue), new(float.MinValue), view.Transform.ToWorld);
        foreach (MeshVertex corner in mesh.Vertices)
        {
            Vector3 at = Vector3.Transform(corner.Position, toWorld);
            (least, most) = (Vector3.Min(least, at), Vector3.Max(most, at));
        }
        Vector3 half = (most - least) / 2, center = ((least + most) / 2) with { Y = least.Y + Above };
        GroundMarks marks = Object.GetOrAdd<GroundMarks>();
        marks.Clear();
        Enabled = 4 * half.X * half.Z < Largest;
        if (!Enabled) return;
        place = Transform.Position;
        (marks.Most, marks.Shape, marks.Color, marks.Reach) = (Strokes, QuadShape.Line, chalk, Reach);
        for (int i = 0; i < Strokes; i++) marks.Set(i, At(i, -Wide), At(i, Wide), At(i + 1, -Wide), At(i + 1, Wide), 1, 1);

        // By hand.
        Vector3 At(int stroke, float aside)
        {
            (float sine, float cosine) = MathF.SinCos(stroke * MathF.Tau / Strokes);
            float away = Beside + aside + Shakes * MathF.Sin(stroke % Strokes * 2.4f + place.Z * 9);
            return center + new Vector3((half.X + away) * Bent(cosine), 0, (half.Z + away) * Bent(sine));
        }

        static float Bent(float share) => MathF.CopySign(MathF.Pow(MathF.Abs(share), Round), share);
    }

    public void EveryFrame(float seconds)
    {
        if (Vector3.DistanceSquared(Transform.Position, place) < Moved * Moved) return;
        Object.Get<GroundMarks>()?.Clear();
        Enabled = false;
    }
}

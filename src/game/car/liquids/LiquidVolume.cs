namespace Kestrum;

/// <summary>Shows how much is in a canister or tank: its mesh, drawn full, sinks with the level.</summary>
public sealed class LiquidVolume : Component, ILateFrame
{
    const float Same = 0.0005f, Across = 0.001f, Upward = 0.35f;
    const int Halvings = 14;

    /// <summary>How high it stands when full, compared with how it was drawn.</summary>
    public float fullScale = 1;

    /// <summary>For what is tilted: the surface stays level.</summary>
    public bool findsItsLevel;

    Mesh? mesh;
    MeshVertex[] full = [], now = [];
    Vector3 shownUp;
    float shownLevel = -1;

    [NotAuthored]
    public float level
    {
        get;
        set
        {
            field = value;
            Object.Active = value > 0;
            if (!findsItsLevel) Transform.LocalScale = Transform.LocalScale with { Y = Math.Max(value, 0.001f) * fullScale };
        }
    }

    /// <summary>After whatever holds it has moved.</summary>
    public void LateFrame(float seconds)
    {
        if (!findsItsLevel) return;
        Vector3 up = Transform.DirectionToLocal(Vector3.UnitY);
        if (Vector3.DistanceSquared(up, shownUp) < Same * Same && MathF.Abs(level - shownLevel) < Same) return;
        (shownUp, shownLevel) = (up, level);
        if (mesh == null) TakeMesh();
        Fill(mesh!.Bounds, up);
        mesh.Reshape(now);
    }

    void TakeMesh()
    {
        MeshView view = Object.Get<MeshView>()!;
        full = view.Mesh!.Vertices.ToArray();
        now = new MeshVertex[full.Length];
        view.Mesh = mesh = view.Mesh.Copy();
    }

    /// <summary>What is above the surface slides down along the walls until it lies on it.</summary>
    void Fill(Bounds bounds, Vector3 up)
    {
        float surface = SurfaceOf(bounds, up);
        (int first, int second, int third) = Order(Vector3.Abs(up));
        for (int i = 0; i < full.Length; i++)
        {
            Vector3 place = full[i].Position;
            if (Vector3.Dot(place, up) <= surface)
            {
                now[i] = full[i];
                continue;
            }
            place = Slide(Slide(Slide(place, first), second), third);
            now[i] = full[i].MovedTo(place, Vector3.Dot(full[i].Normal, up) > Upward ? up : full[i].Normal);
        }

        Vector3 Slide(Vector3 place, int axis)
        {
            float above = Vector3.Dot(place, up) - surface;
            if (above > 0 && MathF.Abs(up[axis]) > Across) place[axis] = Math.Clamp(place[axis] - above / up[axis], bounds.Min[axis], bounds.Max[axis]);
            return place;
        }
    }

    /// <summary>How far up the surface lies, so that this much of a box is below it.</summary>
    float SurfaceOf(Bounds bounds, Vector3 up)
    {
        Vector3 reach = Vector3.Max(Vector3.Abs(up) * bounds.Size, new Vector3(Across));
        float all = reach.X + reach.Y + reach.Z, low = 0, high = all;
        for (int i = 0; i < Halvings; i++)
        {
            float middle = (low + high) / 2;
            if (ShareBelow(middle, reach) < level) low = middle;
            else high = middle;
        }
        return Vector3.Dot(bounds.Center, up) - all / 2 + low;
    }

    static float ShareBelow(float height, Vector3 reach)
    {
        float corners = Cube(height) - Cube(height - reach.X) - Cube(height - reach.Y) - Cube(height - reach.Z)
            + Cube(height - reach.X - reach.Y) + Cube(height - reach.Y - reach.Z) + Cube(height - reach.X - reach.Z);
        return corners / (6 * reach.X * reach.Y * reach.Z);

        static float Cube(float value) => value > 0 ? value * value * value : 0;
    }

    static (int First, int Second, int Third) Order(Vector3 size)
    {
        int first = size.X > size.Y ? size.X > size.Z ? 0 : 2 : size.Y > size.Z ? 1 : 2;
        int last = size.X <= size.Y ? size.X <= size.Z ? 0 : 2 : size.Y <= size.Z ? 1 : 2;
        return (first, 3 - first - last, last);
    }
}

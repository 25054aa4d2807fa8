namespace Kestrum;

/// <summary>A window that vinyls stick to. Models give windows no picture, so it gets a place on one here.</summary>
public sealed class DecalGlass
{
    readonly MeshView view;
    readonly string slot;

    readonly Matrix4x4 toCar, fromCar;

    internal DecalGlass(MeshView view, string slot, Matrix4x4 toCar, int width, int height)
    {
        (this.view, this.slot, this.toCar) = (view, slot, toCar);
        Matrix4x4.Invert(toCar, out fromCar);
        Surface = new StickySurface(slot, width, height, SpreadMesh.MakeFlat);
        Surface.SetPieces([(view, toCar)]);
    }

    /// <summary>Seen from the car.</summary>
    public Vector3 Center => Vector3.Transform(view.Mesh!.Bounds.Center, toCar);

    /// <summary>In meters.</summary>
    public float Height => view.Mesh!.Bounds.Size.Y;

    /// <summary>As the model calls it, such as "rear window".</summary>
    public string Id => view.Object.Name;

    /// <summary>The text that names it: a window of a door is called like the door.</summary>
    public string NameText => Id switch
    {
        "soft top" => "rear window",
        "quarter window l" => "cam_pos_left",
        "quarter window r" => "cam_pos_right",
        _ => Id.Replace(" glass", ""),
    };

    internal StickySurface Surface { get; }

    [NotAuthored] public DecalSaveGlass? Save { get; internal set; }

    /// <summary>Where something is on it, as shares of its width and height for who stands before it.</summary>
    public Vector2 ShareOf(Vector3 place)
    {
        (Vector3 aside, Vector2 size) = Spread;
        return new Vector2(Vector3.Dot(place - Center, aside), place.Y - Center.Y) / size + new Vector2(0.5f);
    }

    /// <summary>From before it to such a place on it, seen from the car.</summary>
    internal (Vector3 From, Vector3 Way) RayTo(Vector2 share)
    {
        const float Away = 3; // metres
        (Vector3 aside, Vector2 size) = Spread;
        Vector2 offset = (share - new Vector2(0.5f)) * size;
        return (Center + Outwards * Away + aside * offset.X + Vector3.UnitY * offset.Y, -Outwards);
    }

    Vector3 Outwards => MathF.Abs(Center.X) > 0.4f ? Vector3.UnitX * MathF.Sign(Center.X) : Vector3.UnitZ * MathF.Sign(Center.Z);

    (Vector3 Aside, Vector2 Size) Spread
    {
        get
        {
            Vector3 aside = Vector3.Cross(Outwards, Vector3.UnitY), size = view.Mesh!.Bounds.Size;
            return (aside, new Vector2(MathF.Abs(Vector3.Dot(aside, size)), size.Y));
        }
    }

    /// <summary>Where a ray meets it, all seen from the car. What it faces is the side that the ray came from.</summary>
    internal bool Meet(Vector3 from, Vector3 way, out float distance, out Vector3 normal)
    {
        (distance, normal) = (float.MaxValue, default);
        if (view.Mesh?.Whole is not { } mesh) return false;
        (Vector3 start, Vector3 along) = (Vector3.Transform(from, fromCar), Vector3.TransformNormal(way, fromCar));
        Vector3 middle = mesh.Bounds.Center - start;
        if (Vector3.Cross(middle, along).Length() > mesh.Bounds.Size.Length() / 2) return false;
        ReadOnlySpan<MeshVertex> corners = mesh.Vertices;
        ReadOnlySpan<int> triangles = mesh.Triangles;
        foreach (MeshPart part in mesh.Parts)
        {
            if (mesh.Slots[part.Slot].Name != slot) continue;
            for (int i = part.First; i < part.First + part.Count; i += 3)
            {
                Vector3 a = corners[triangles[i]].Position, b = corners[triangles[i + 1]].Position - a, c = corners[triangles[i + 2]].Position - a;
                Vector3 across = Vector3.Cross(along, c), offset = start - a, turned = Vector3.Cross(offset, b);
                float size = Vector3.Dot(b, across), u = Vector3.Dot(offset, across) / size, v = Vector3.Dot(along, turned) / size, far = Vector3.Dot(c, turned) / size;
                if (!(u >= 0 && v >= 0 && u + v <= 1 && far > 0 && far < distance)) continue;
                (distance, normal) = (far, Vector3.Cross(b, c));
            }
        }
        if (distance == float.MaxValue) return false;
        normal = Vector3.Normalize(Vector3.TransformNormal(normal, toCar));
        if (Vector3.Dot(normal, way) > 0) normal = -normal;
        return true;
    }
}

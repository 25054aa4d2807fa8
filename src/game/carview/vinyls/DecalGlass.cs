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
    internal StickySurface Surface { get; }

    [NotAuthored] public DecalSaveGlass? Save { get; internal set; }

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

/*
 * Merges the mesh boxes of a thing's tree into one box in the world, from which centre and extent
 * are worked out anew at each call.
 */
namespace Kestrum;

/// <summary>How large a thing is that consists of many meshes.</summary>
public static class CarBounds
{
    const float Reach = 8; // metres: luggage may still be on its way into the trunk

    public static Vector3 GetBoundsCenter(SceneObject thing) => Of(thing).Center;

    /// <summary>Half of its longest side.</summary>
    public static float MaxBoundsExtent(SceneObject thing)
    {
        Vector3 size = Of(thing).Size;
        return MathF.Max(size.X, MathF.Max(size.Y, size.Z)) / 2;
    }

    public static MeshView? GetBiggestMesh(SceneObject thing)
    {
        List<MeshView> views = [];
        thing.GetInTree(views);
        // Compares the diagonals of the meshes' own boxes, so a view's scale does not count; null
        // without any mesh.
        return views.Where(view => view.Mesh != null).MaxBy(view => view.Mesh!.Bounds.Size.Length());
    }

    /// <summary>In the world.</summary>
    public static Bounds Of(SceneObject thing)
    {
        List<MeshView> views = [];
        thing.GetInTree(views);
        Bounds? all = null;
        foreach (MeshView view in views)
        {
            if (view.Mesh == null || Vector3.Distance(view.Transform.Position, thing.Transform.Position) > Reach) continue;
            for (int corner = 0; corner < 8; corner++)
            {
                Bounds own = view.Mesh.Bounds;
                // Bits pick the sides: corner 5 is 101, so largest X, smallest Y, largest Z. A
                // turned box needs all eight.
                Vector3 at = view.Transform.PointToWorld(new Vector3((corner & 1) == 0 ? own.Min.X : own.Max.X, (corner & 2) == 0 ? own.Min.Y : own.Max.Y, (corner & 4) == 0 ? own.Min.Z : own.Max.Z));
                all = all is { } known ? known.With(new Bounds(at, at)) : new Bounds(at, at);
            }
        }
        // Without a mesh in reach, a box of no size at the thing's own place, so its extent is 0.
        return all ?? new Bounds(thing.Transform.Position, thing.Transform.Position);
    }
}

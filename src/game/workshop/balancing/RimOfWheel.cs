namespace Kestrum;

/// <summary>Of a wheel on the shaft, which leads out along -X: how far its rim is from the axle, where the edge of that lies, and where the tyre ends.</summary>
public readonly record struct RimOfWheel(float Radius, float Face, float Outermost)
{
    const string Tyre = "tyre";

    /// <summary>As a share of its radius.</summary>
    const float Edge = 0.94f;

    public static RimOfWheel Of(SceneObject wheel, Transform shaft)
    {
        List<MeshView> views = [];
        wheel.GetInTree(views);
        views.RemoveAll(static view => view.Mesh == null);
        float radius = 0, face = 0, outermost = 0;
        foreach (MeshView view in views.Where(static view => !IsTyre(view)))
        {
            Matrix4x4 toShaft = view.Transform.ToWorld * shaft.ToLocal;
            foreach (MeshVertex corner in view.Mesh!.Vertices) radius = MathF.Max(radius, FromAxle(Vector3.Transform(corner.Position, toShaft)));
        }
        foreach (MeshView view in views)
        {
            Matrix4x4 toShaft = view.Transform.ToWorld * shaft.ToLocal;
            bool isTyre = IsTyre(view);
            foreach (MeshVertex corner in view.Mesh!.Vertices)
            {
                Vector3 place = Vector3.Transform(corner.Position, toShaft);
                if (FromAxle(place) < radius * Edge) continue;
                outermost = MathF.Min(outermost, place.X);
                if (!isTyre) face = MathF.Min(face, place.X);
            }
        }
        return new RimOfWheel(radius, face, outermost);
    }

    static bool IsTyre(MeshView view) => view.Mesh!.Slots.Any(static slot => slot.Name == Tyre);
    static float FromAxle(Vector3 place) => MathF.Sqrt(place.Y * place.Y + place.Z * place.Z);
}

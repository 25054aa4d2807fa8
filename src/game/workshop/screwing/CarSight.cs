namespace Kestrum;

/// <summary>
/// What is drawn of a car near some place, and what hides behind it. Hulls that are touched are wider than what they stand for, and
/// from inside they are not there at all.
/// </summary>
sealed class CarSight
{
    const float PartCosts = 0.7f, BodyCosts = 0.35f;

    readonly List<MeshView> views = [];
    readonly List<(MeshView View, MainCarPart? Part, Vector3 Center, float Radius)> around = [];

    public void LookAt(CarAssembler? car, Vector3 place, float reach)
    {
        around.Clear();
        if (car == null) return;
        car.CarView?.bodyRoot?.GetInTree(views);
        // Also what was bought for it.
        foreach (string name in car.Container.allCarParts.Keys)
            if (car.GetCurrentPart(name) is { Flags.IsInstalled: true } part)
                part.Object.GetInTree(views);
        // What hangs on a part is found with it, too.
        foreach (MeshView view in views.Distinct())
        {
            if (!view.Enabled || view.Mesh is not { } mesh || view.Object.Layer == Layer.PartGhost || view.Object.Get<ScrewView>() != null) continue;
            Vector3 center = view.Transform.PointToWorld(mesh.Bounds.Center);
            float radius = mesh.Bounds.Size.Length() / 2;
            if (Vector3.Distance(center, place) < radius + reach) around.Add((view, view.Object.GetUpwards<MainCarPart>(), center, radius));
        }
        views.Clear();
    }

    /// <summary>1 on a free way, less for each part that must be looked through, and least behind the body, where only edges show.</summary>
    public float Clearness(Vector3 from, Vector3 way, MainCarPart? except = null)
    {
        float clear = 1;
        bool isBehindBody = false;
        MainCarPart? last = null;
        foreach ((MeshView view, MainCarPart? part, Vector3 center, float radius) in around)
        {
            if (part == null ? isBehindBody : part == last || part == except) continue;
            if (!Covers(view, center, radius, from, way)) continue;
            clear *= part == null ? BodyCosts : PartCosts;
            isBehindBody |= part == null;
            last = part;
        }
        return clear;
    }

    public void FindCovers(Vector3 from, Vector3 way, List<MainCarPart> found)
    {
        foreach ((MeshView view, MainCarPart? part, Vector3 center, float radius) in around)
            if (part != null && !found.Contains(part) && Covers(view, center, radius, from, way))
                found.Add(part);
    }

    /// <summary>How much of a way is free of the body, and of a part: 1 is all of it.</summary>
    public float ShareBeforeBody(Vector3 from, Vector3 way, MainCarPart? orPart = null)
    {
        float share = 1;
        foreach ((MeshView view, MainCarPart? part, Vector3 center, float radius) in around)
            if ((part == null || part == orPart) && Covers(view, center, radius, from, way, out float far))
                share = MathF.Min(share, far);
        return share;
    }

    static bool Covers(MeshView view, Vector3 center, float radius, Vector3 from, Vector3 way) => Covers(view, center, radius, from, way, out _);

    static bool Covers(MeshView view, Vector3 center, float radius, Vector3 from, Vector3 way, out float far)
    {
        Vector3 nearest = from + way * Math.Clamp(Vector3.Dot(center - from, way) / way.LengthSquared(), 0, 1);
        far = 1;
        return Vector3.DistanceSquared(nearest, center) < radius * radius && view.IsOn(from, way, out far) && far < 1;
    }
}

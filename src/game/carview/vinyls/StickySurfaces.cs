namespace Kestrum;

/// <summary>All of a car that vinyls stick to: its paint, the wing on its tail and its windows.</summary>
sealed class StickySurfaces
{
    /// <summary>In pixels: about 3 mm of a car for each, and with all windows within 16 MB.</summary>
    public const int BodyPicture = 1648;
    const int WingPicture = 512, GlassWidth = 256, GlassHeight = 128;
    const string Glass = "glass", WingPlace = "spoiler";

    readonly CarView car;
    readonly List<DecalGlass> windows = [];
    readonly Dictionary<Mesh, Mesh> spreadWings = [];

    public StickySurfaces(CarView car) => (this.car, Wing) = (car, new StickySurface(MeshPainter.Outside, WingPicture, WingPicture, SpreadWing));

    public StickySurface Body { get; } = new(MeshPainter.Outside, BodyPicture, BodyPicture);

    /// <summary>It stands above the lid: what sticks on one must not run on to the other.</summary>
    public StickySurface Wing { get; }
    public IReadOnlyList<DecalGlass> Windows => windows;
    public IEnumerable<StickySurface> All => [Body, Wing, .. windows.Select(static glass => glass.Surface)];

    /// <summary>False once other parts have been put on.</summary>
    public bool KnowsAllParts => PaintedPieces().Select(static piece => piece.View).SequenceEqual([.. Body.Pieces.Select(static piece => piece.View), .. Wing.Pieces.Select(static piece => piece.View)]);

    /// <summary>Again when the car has got other parts.</summary>
    public void Find()
    {
        var painted = PaintedPieces().ToLookup(static piece => piece.IsWing, piece => (piece.View, InCar(piece.View.Object)));
        Body.SetPieces(painted[false]);
        Wing.SetPieces(painted[true]);
        if (windows.Count > 0) return;
        foreach (MeshView view in car.FindViews())
            if (view.Mesh is { } mesh && mesh.Slots.Any(static slot => slot.Name == Glass) && mesh.Bounds.Size.Length() > 0.35f)
                windows.Add(new DecalGlass(view, Glass, InCar(view.Object), GlassWidth, GlassHeight));
    }

    public Vector3 InCar(Vector3 place) => car.visibleRoot.Transform.PointToLocal(place);

    /// <summary>From somewhere in the world.</summary>
    public StickySurface? MeetPaint(Vector3 from, Vector3 way, out SkinHit hit)
    {
        (Vector3 start, StickySurface? met) = (InCar(from), MeetPaintInCar(InCar(from), car.visibleRoot.Transform.DirectionToLocal(way), out hit));
        // A lid and its wing can be seen through the windows, but nobody reaches them from there.
        return met != null && MeetGlass(from, way, out Vector3 pane, out _) != null && Vector3.DistanceSquared(start, pane) < Vector3.DistanceSquared(start, hit.Place) ? null : met;
    }

    public DecalGlass? MeetGlass(Vector3 from, Vector3 way, out Vector3 place, out Vector3 normal)
    {
        (Vector3 start, Vector3 along, float nearest, DecalGlass? met) = (InCar(from), car.visibleRoot.Transform.DirectionToLocal(way), float.MaxValue, null);
        (place, normal) = (default, default);
        foreach (DecalGlass pane in windows)
            if (pane.Meet(start, along, out float distance, out Vector3 facing) && distance < nearest)
                (nearest, met, place, normal) = (distance, pane, start + along * distance, facing);
        return met;
    }

    /// <summary>Where it was put; the record has no word for that.</summary>
    public StickySurface Of(DecalSave save)
    {
        const float Near = 0.03f; // metres
        (Vector3 place, Vector3 normal) = (save.lastRayCastPosition, save.rotation);
        return Wing.Meet(place + normal * Near, -normal, out SkinHit hit) && Vector3.Distance(hit.Place, place) < Near ? Wing : Body;
    }

    /// <summary>A step in the metal, such as beside a lamp, does not turn its edge to who looks at it.</summary>
    public Vector3 FacingAt(Vector3 from, Vector3 way, SkinHit hit)
    {
        const float Flat = 0.2f, Beside = 0.05f; // as a sine; metres
        Vector3 ahead = car.visibleRoot.Transform.DirectionToLocal(way), best = hit.Normal;
        if (Vector3.Dot(best, ahead) < -Flat) return best;
        foreach (Vector3 near in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
            if (MeetPaint(from + near * Beside, way, out SkinHit other) != null && Vector3.Dot(other.Normal, ahead) < Vector3.Dot(best, ahead)) best = other.Normal;
        return best;
    }

    public Coverings FindCoverings()
    {
        List<(Mesh, Matrix4x4)> pieces = [];
        foreach (MeshView view in car.FindViews())
            if (view is { Mesh: { } mesh, Enabled: true, Object.ActiveInTree: true } && Matrix4x4.Invert(InCar(view.Object), out Matrix4x4 fromCar))
                pieces.Add((mesh, fromCar));
        return new Coverings(pieces);
    }

    StickySurface? MeetPaintInCar(Vector3 from, Vector3 way, out SkinHit hit)
    {
        bool isBody = Body.Meet(from, way, out hit) && !IsInside(hit);
        if (!Wing.Meet(from, way, out SkinHit onWing) || isBody && Vector3.DistanceSquared(hit.Place, from) < Vector3.DistanceSquared(onWing.Place, from)) return isBody ? Body : null;
        hit = onWing;
        return Wing;
    }

    /// <summary>Who looks below a bumper sees the inside of the other one, where nobody sticks anything.</summary>
    static bool IsInside(SkinHit hit)
    {
        const float Side = 0.6f, End = 1.5f; // metres from the middle
        return hit.Place.X * hit.Normal.X < -Side || hit.Place.Z * hit.Normal.Z < -End;
    }

    Mesh SpreadWing(Mesh mesh, string slot)
    {
        if (spreadWings.ContainsValue(mesh)) return mesh;
        if (!spreadWings.TryGetValue(mesh, out Mesh? spread)) spreadWings[mesh] = spread = SpreadMesh.Make(mesh, slot, slot);
        return spread;
    }

    /// <summary>Those that fill their places. Others lie in the same spots of the picture, so each would smear what sticks on the other.</summary>
    IEnumerable<(MeshView View, bool IsWing)> PaintedPieces() =>
        from painter in car.Colors.colorSections[EColorSection.All].painters
        let part = painter.Object.GetUpwards<MainCarPart>(includeInactive: true)
        let place = part == null ? null : car.Assembler?.GetPlaceId(part.ID)
        where place == null || !car.Assembler!.Container.allCarParts.TryGetValue(place, out UIDsContainer? parts) || parts.current == part
        orderby place == WingPlace
        from one in painter.data
        where one.slots.Contains(MeshPainter.Outside)
        select (one.renderer, place == WingPlace);

    /// <summary>The place in the car of something that belongs there, even while a door is open or a part lies on the floor.</summary>
    Matrix4x4 InCar(SceneObject piece)
    {
        Matrix4x4 pose = Matrix4x4.Identity;
        for (SceneObject? at = piece; at != null && at != car.visibleRoot;)
        {
            Transform here = at.Transform;
            (Vector3 place, Quaternion turn, float scale, SceneObject? parent) = at.Get<MainCarPart>()?.heldPart is { installedParent: { } owner } held
                ? (held.installedPosition, held.installedRotation, held.normalScale, owner.Object)
                : (here.LocalPosition, here.LocalRotation, here.LocalScale.X, at.Parent);
            pose *= Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(place);
            at = parent;
        }
        return pose;
    }
}

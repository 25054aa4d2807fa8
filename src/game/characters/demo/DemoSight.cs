namespace Kestrum;

/// <summary>Finds out from where a thing can be seen, and at which spot of it one must look.</summary>
sealed class DemoSight
{
    const int MostSpots = 36;
    const float Wobble = 0.008f; // what a hand trembles, a meter away

    readonly Entity entity;
    readonly List<Vector3> spots = [];

    public DemoSight(Entity entity) => this.entity = entity;

    static PlayerController Player => PlayerVerbs.Player;
    float Reach => CommandFacts.ReachTo(entity, Player.config) - 0.2f;

    /// <summary>Seen from these eyes. One that is hard to miss, unless the thing shows only a thin edge.</summary>
    public bool FindSpot(Vector3 eyes, out Vector3 spot) => FindSpot(eyes, isThin: false, out spot) || FindSpot(eyes, isThin: true, out spot);

    /// <summary>A place to stand from where it can be seen, leaving out the first ones that did not work.</summary>
    public bool FindStand(DemoFloor floor, Vector3 from, int skipped, out Vector3 stand, out bool crouches)
    {
        WalkingConfig config = Player.config;
        float eyes = Player.rotatable.Position.Y - Player.Transform.Position.Y + (Player.state.flags.IsCrouching ? config.CharacterHeight - config.CharacterHeightCrouch : 0);
        List<Vector3> places = [.. floor.StandsAround(entity.Transform.Position, from).Where(place => entity is not CarTrunk trunk || trunk.IsLoadedFrom(place))];
        foreach (bool isThin in (bool[])[false, true])
            foreach (Vector3 place in places)
                foreach (float height in (float[])[eyes, eyes - config.CharacterHeight + config.CharacterHeightCrouch])
                {
                    if (!FindSpot(place + Vector3.UnitY * height, isThin, out _) || skipped-- > 0) continue;
                    (stand, crouches) = (place, height < eyes);
                    return true;
                }
        (stand, crouches) = (default, false);
        return false;
    }

    bool FindSpot(Vector3 eyes, bool isThin, out Vector3 spot)
    {
        FindSpots();
        foreach (Vector3 one in spots)
            if (IsSeen(eyes, one) && (isThin || HoldsStill(eyes, one)))
            {
                spot = one;
                return true;
            }
        spot = default;
        return false;
    }

    bool HoldsStill(Vector3 eyes, Vector3 spot)
    {
        Vector3 way = spot - eyes, aside = Vector3.Normalize(Vector3.Cross(way, Vector3.UnitY)) * (Wobble * way.Length()), up = Vector3.UnitY * (Wobble * way.Length());
        // Through the window of another door that one would be meant.
        return Player.Eyes.WhatIsMeantAt(eyes, way)?.Entity == entity && IsSeen(eyes, spot + aside) && IsSeen(eyes, spot - aside) && IsSeen(eyes, spot + up) && IsSeen(eyes, spot - up);
    }

    bool IsSeen(Vector3 eyes, Vector3 spot) => Player.Eyes.WhatIsAt(eyes, spot - eyes) is { } found && found.Entity == entity && found.Hit.Distance < Reach;

    /// <summary>Its middle first, then points all over it.</summary>
    void FindSpots()
    {
        spots.Clear();
        var colliders = new List<Collider>();
        entity.Object.GetInTree(colliders);
        colliders.RemoveAll(collider => collider.Object.GetUpwards<Entity>() != entity);
        if (colliders.Count == 0) spots.Add(entity.Transform.Position);
        foreach (Collider collider in colliders)
        {
            Bounds bounds = collider.Bounds;
            spots.Add(bounds.Center);
            if (collider.Object.Get<MeshView>()?.Mesh is { } mesh) AddSurface(collider.Transform, mesh);
            else
                for (int i = 0; i < 27; i++)
                    spots.Add(bounds.Center + bounds.Size * 0.4f * new Vector3(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1));
        }
        // Between the bars of a frame one sees what is behind it.
        var views = new List<MeshView>();
        if (entity is Usable or ICarried) entity.Object.GetInTree(views);
        foreach (MeshView view in views)
            if (view is { Bends: false, Mesh: { } mesh } && view.Object.GetUpwards<Entity>() == entity) AddSurface(view.Transform, mesh);
        Vector3 middle = spots[0];
        spots.Sort((a, b) => Vector3.DistanceSquared(a, middle).CompareTo(Vector3.DistanceSquared(b, middle)));
    }

    void AddSurface(Transform place, Mesh mesh)
    {
        ReadOnlySpan<int> triangles = mesh.Triangles;
        int count = triangles.Length / 3, step = Math.Max(count / MostSpots, 1);
        for (int i = 0; i < count; i += step)
            spots.Add(place.PointToWorld((mesh.Vertices[triangles[i * 3]].Position + mesh.Vertices[triangles[i * 3 + 1]].Position + mesh.Vertices[triangles[i * 3 + 2]].Position) / 3));
    }
}

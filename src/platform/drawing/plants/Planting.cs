using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Lets the plants of a model grow at the places of a map. "pine 0 far" is the simple version of "pine 0".</summary>
public sealed class Planting : Component, IChecked, IEveryFrame
{
    const float Tall = 2.5f, Trunk = 0.5f, HidesCars = 0.75f; // metres

    const float Stops = 0.6f; // metres: no wheel climbs a stone as tall as that
    const float Tree = 5, Post = 0.14f, PostTop = 3; // metres: thin enough for a camera to pass, as it does lamp posts

    const float Reed = 3, Near = 30, Beside = 8; // metres: as far as a camera follows a car
    const float Dense = 0.8f; // of a crown: past its last twigs one sees
    const float Core = 0.7f, Flat = 0.04f; // of its size: leaves may touch a car that passes, and none reach through its floor
    const int SeenInAFrame = 64, LookedAtInAFrame = 2;

    readonly List<(Vector2 Foot, float Wide, float Top, MeshView[] Views)> tall = [];
    readonly List<(Vector2 Middle, float Wide, float Lowest, float Top, MeshView[] Views)> crowns = [];
    readonly List<(Vector3 Foot, MeshView View)> soft = [];
    readonly Collider[] found = new Collider[1];
    int nextSoft;
    List<MeshView> aside = [], before = [];

    public PlantMap Map = null!;
    public Template Model = null!;

    public void Check(Complaints complaints)
    {
        foreach ((string kind, List<float[]> places) in Map.Plants)
        {
            if (Model.Root.FindBelow(kind) == null) complaints.Add("map", $"the model has no plant '{kind}'");
            if (places.Exists(place => place.Length != 5)) complaints.Add("map", $"a place of '{kind}' is not written as [x, y, z, turn, size]");
            if (!Map.Ranges.TryGetValue(FamilyOf(kind), out float[]? range) || range.Length != 2) complaints.Add("map", $"'{FamilyOf(kind)}' needs a range: [simple from, hidden from]");
        }
    }

    protected override void OnCreated() => Object.Scene!.Build(Map.Plants.Select(kind => (Action)(() => Plant(kind.Key, kind.Value))));

    void Plant(string kind, List<float[]> places)
    {
        Mesh? near = MeshOf(kind), far = MeshOf($"{kind} far");
        float sway = Model.Root.FindBelow(kind)?.Get<Extras>()?.Number("sway") ?? 0;
        float[] range = Map.Ranges[FamilyOf(kind)];
        bool isTree = near?.Bounds.Max.Y > Tree;
        float leaves = isTree ? LowestLeaves(near!) : 0;
        if (isTree) Object.Add(new PostsCollider { Feet = [.. places.Select(static place => new Vector3(place[0], place[1], place[2]))], Radius = Post, Height = PostTop });
        foreach (float[] place in places)
        {
            // Stones come in few sizes, since those of one size share their hull.
            float size = sway > 0 ? place[4] : MathF.Round(place[4], 1);
            SceneObject plant = Object.AddChild(kind);
            plant.Transform.SetLocalPose(new Vector3(place[0], place[1], place[2]), Angles.ToRotation(new Vector3(0, place[3], 0)));
            plant.Transform.LocalScale = new Vector3(size);
            MeshView view = plant.Add(new MeshView { Mesh = near, Sway = sway, ShownUntil = far == null ? range[1] : range[0] });
            if (near != null && near.Bounds.Max.Y * size < (sway > 0 ? Reed : Stops)) soft.Add((plant.Transform.Position, view));
            else if (near != null && sway == 0) plant.Add(new MeshCollider { IsConvex = true });
            MeshView[] views = far == null ? [view] : [view, plant.Add(new MeshView { Mesh = far, Sway = sway, ShownFrom = range[0], ShownUntil = range[1] })];
            if (near != null) NoteIfTall(near.Bounds, plant.Transform.Position, size, sway == 0, views);
            if (isTree) NoteCrown(near!.Bounds, plant.Transform, size, leaves, views);
        }
    }

    /// <summary>A trunk, a crown or a boulder may come between a car and who looks at it from behind.</summary>
    public void EveryFrame(float seconds)
    {
        if (Stage.Drawing.Camera is { } camera) KeepFlat(camera.Transform.Position);
        (aside, before) = (before, aside);
        aside.Clear();
        if (Stage.Drawing.ClearWay is var (eye, goal)) FindBetween(eye, goal);
        foreach (MeshView view in before) view.IsAside = false;
        foreach (MeshView view in aside) view.IsAside = true;
    }

    /// <summary>No reeds or stones stand up through a car that is parked on them, and no bush comes along in the cabin of one that drives through.</summary>
    void KeepFlat(Vector3 eye)
    {
        foreach ((Vector3 foot, MeshView view) in soft)
            if (Vector3.DistanceSquared(foot, eye) < Beside * Beside)
                Bend(view);
        for (int seen = 0, looked = 0; seen < Math.Min(SeenInAFrame, soft.Count) && looked < LookedAtInAFrame; seen++)
        {
            (Vector3 foot, MeshView view) = soft[nextSoft = (nextSoft + 1) % soft.Count];
            if (Vector3.DistanceSquared(foot, eye) > Near * Near) continue;
            Bend(view);
            looked++;
        }
    }

    void Bend(MeshView view)
    {
        Bounds plant = view.Mesh!.Bounds;
        Transform place = view.Transform;
        float size = place.LocalScale.X; // as it grew, also while it lies flat
        bool isRunOver = Stage.Physics.OverlapBox(place.Position + Vector3.Transform(plant.Center * size, place.Rotation), plant.Size * size * Core, place.Rotation, Lawn.heavy, found) > 0;
        Vector3 scale = new(size, isRunOver ? size * Flat : size, size);
        if (place.LocalScale != scale) place.LocalScale = scale;
    }

    /// <summary>A stone is as wide as it looks; of a tree only the trunk hides anything.</summary>
    void NoteIfTall(Bounds bounds, Vector3 place, float size, bool isStone, MeshView[] views)
    {
        float top = bounds.Max.Y * size;
        if (top < (isStone ? HidesCars : Tall)) return;
        tall.Add((OnGround(place), isStone ? (bounds.Size.X + bounds.Size.Z) / 4 * size : Trunk, place.Y + top, views));
    }

    void NoteCrown(Bounds bounds, Transform tree, float size, float leaves, MeshView[] views) =>
        crowns.Add((OnGround(tree.PointToWorld(bounds.Center)), (bounds.Size.X + bounds.Size.Z) / 4 * size * Dense, tree.Position.Y + leaves * size, tree.Position.Y + bounds.Max.Y * size, views));

    /// <summary>Whatever is not the trunk.</summary>
    static float LowestLeaves(Mesh tree)
    {
        float lowest = tree.Bounds.Max.Y;
        foreach (MeshVertex corner in tree.Vertices)
            if (OnGround(corner.Position).LengthSquared() > Trunk * Trunk)
                lowest = MathF.Min(lowest, corner.Position.Y);
        return lowest;
    }

    void FindBetween(Vector3 eye, Vector3 goal)
    {
        Vector2 from = OnGround(eye), way = OnGround(goal) - from;
        float length = way.LengthSquared();
        foreach ((Vector2 middle, float wide, float lowest, float top, MeshView[] views) in crowns)
        {
            if (eye.Y <= lowest || eye.Y > top && goal.Y >= top) continue;
            // Only where the view is as high as its leaves.
            float first = eye.Y <= top ? 0 : (eye.Y - top) / (eye.Y - goal.Y), last = goal.Y >= lowest ? 1 : (eye.Y - lowest) / (eye.Y - goal.Y);
            float along = Math.Clamp(Vector2.Dot(middle - from, way) / length, first, last);
            if ((middle - from - way * along).LengthSquared() < wide * wide) aside.AddRange(views);
        }
        foreach ((Vector2 foot, float wide, float top, MeshView[] views) in tall)
        {
            Vector2 to = foot - from;
            float along = Math.Clamp(Vector2.Dot(to, way) / length, 0, 1);
            if ((to - way * along).LengthSquared() < wide * wide && float.Lerp(eye.Y, goal.Y, along) < top) aside.AddRange(views);
        }
    }

    static Vector2 OnGround(Vector3 place) => new(place.X, place.Z);

    Mesh? MeshOf(string name) => Model.Root.FindBelow(name)?.Get<MeshView>()?.Mesh;

    static string FamilyOf(string kind) => kind.Split(' ')[0];
}

using System.Numerics;

namespace Kestrum.Platform;

/// <summary>Lets the plants of a model grow at the places of a map. "pine 0 far" is the simple version of "pine 0".</summary>
public sealed class Planting : Component, IChecked, IEveryFrame
{
    const float Tall = 2.5f, Wide = 0.5f, Hidden = 30; // metres

    readonly List<(Vector2 Foot, MeshView View)> trees = [];
    MeshView? aside;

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

    protected override void OnCreated()
    {
        foreach ((string kind, List<float[]> places) in Map.Plants)
        {
            Mesh? near = MeshOf(kind), far = MeshOf($"{kind} far");
            float sway = Model.Root.FindBelow(kind)?.Get<Extras>()?.Number("sway") ?? 0;
            float[] range = Map.Ranges[FamilyOf(kind)];
            foreach (float[] place in places)
            {
                SceneObject plant = Object.AddChild(kind);
                plant.Transform.SetLocalPose(new Vector3(place[0], place[1], place[2]), Angles.ToRotation(new Vector3(0, place[3], 0)));
                plant.Transform.LocalScale = new Vector3(place[4]);
                MeshView view = plant.Add(new MeshView { Mesh = near, Sway = sway, ShownUntil = far == null ? range[1] : range[0] });
                if (near?.Bounds.Size.Y * place[4] > Tall) trees.Add((OnGround(plant.Transform.Position), view));
                if (far != null) plant.Add(new MeshView { Mesh = far, Sway = sway, ShownFrom = range[0], ShownUntil = range[1] });
            }
        }
    }

    /// <summary>Nobody bumps into them, so a trunk may come between a car and who looks at it from behind.</summary>
    public void EveryFrame(float seconds)
    {
        MeshView? inSight = Stage.Drawing.ClearWay is var (eye, goal) ? FindBetween(OnGround(eye), OnGround(goal)) : null;
        if (inSight == aside) return;
        aside?.ShownFrom = 0;
        inSight?.ShownFrom = Hidden;
        aside = inSight;
    }

    MeshView? FindBetween(Vector2 eye, Vector2 goal)
    {
        Vector2 way = goal - eye;
        float length = way.LengthSquared();
        foreach ((Vector2 foot, MeshView view) in trees)
        {
            Vector2 to = foot - eye;
            if (to.LengthSquared() > length) continue;
            float along = Vector2.Dot(to, way) / length;
            if (along > 0 && (to - way * along).LengthSquared() < Wide * Wide) return view;
        }
        return null;
    }

    static Vector2 OnGround(Vector3 place) => new(place.X, place.Z);

    Mesh? MeshOf(string name) => Model.Root.FindBelow(name)?.Get<MeshView>()?.Mesh;

    static string FamilyOf(string kind) => kind.Split(' ')[0];
}

namespace Kestrum;

/// <summary>
/// Code is compiled when it first runs, and a crash is much code at once: the first one would hold up the picture. So one
/// happens beforehand, beside the game, where nobody sees it.
/// </summary>
static class CrashRehearsal
{
    const int Frames = 60, Times = 3;
    const float Sheet = 0.3f; // metres

    static readonly Vector3[] corners = [new(-1, -1, 2), new(1, -1, 2), new(1, 1, 2), new(-1, 1, 2)];

    static int begun;

    /// <summary>With a piece of this car.</summary>
    public static void Begin(SceneObject model)
    {
        if (Interlocked.Exchange(ref begun, 1) == 1) return;
        List<MeshView> views = [];
        model.GetInTree(views);
        // A whole body would leave more behind than all else that the car brings.
        if (views.Select(static view => view.Mesh).Where(static mesh => mesh?.Bounds.Size.Length() > Sheet).MinBy(static mesh => mesh!.Vertices.Length) is not { } sheet) return;
        Rehearsals.Add(() =>
        {
            using var stage = new Stage();
            SceneObject wall = stage.Scenes.Active.Add("wall");
            // Buildings are touched triangle by triangle, smaller things as hulls.
            wall.Add(new MeshCollider { Mesh = new CollisionMesh(corners, [0, 2, 1, 0, 3, 2]) });
            wall.Add(new HullCollider { Points = [.. corners, new(0, 0, 3)] });
            SceneObject car = Drive(stage);
            stage.RunFrames(Frames);
            Dent(car.Add(new MeshView { Mesh = sheet }));
        });
    }

    static SceneObject Drive(Stage stage)
    {
        SceneObject car = stage.Scenes.Active.Add("car");
        car.Add(new BoxCollider());
        car.Add(new Feeling());
        car.Add(new Body()).Velocity = Vector3.UnitZ * 15;
        return car;
    }

    static void Dent(MeshView view)
    {
        var panel = new DentedPanel(view);
        var dent = new DentInPart(new Dent(view.Mesh!.Bounds, Vector3.UnitX * 0.1f, 1), Matrix4x4.Identity, Matrix4x4.Identity);
        for (int i = 0; i < Times; i++) panel.Bend(dent, most: 0.1f);
        panel.Deform(1);
    }

    sealed class Feeling : Component, IContactBegin, IContactStay
    {
        public void ContactBegin(Contact contact) => Feeler.Touched(contact, Object, Transform);
        public void ContactStay(Contact contact) { }
    }
}

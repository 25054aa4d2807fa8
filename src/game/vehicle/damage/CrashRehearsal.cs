namespace Kestrum;

/// <summary>
/// Code is compiled when it first runs, and a crash is much code at once: the first one would hold up the picture. So one
/// happens beforehand, beside the game, where nobody sees it.
/// </summary>
static class CrashRehearsal
{
    const int Frames = 60, Times = 3;

    static int begun;

    /// <summary>With any piece of sheet metal.</summary>
    public static void Begin(Mesh sheet)
    {
        if (Interlocked.Exchange(ref begun, 1) == 1) return;
        new Thread(() =>
        {
            LetBoxesCollide();
            Bounds all = sheet.Bounds;
            var dent = new DentInPart(new Dent(all, Vector3.UnitX, 0.1f), Matrix4x4.Identity, Matrix4x4.Identity);
            for (int i = 0; i < Times; i++) new BentMesh(sheet).Bend(dent, all, all, most: 0.1f, longestEdge: all.Size.Length() / 20);
        }) { IsBackground = true, Name = "crash rehearsal" }.Start();
    }

    static void LetBoxesCollide()
    {
        using var stage = new Stage();
        SceneObject wall = stage.Scenes.Active.Add("wall"), car = stage.Scenes.Active.Add("car");
        wall.Add(new HullCollider { Points = [new(-1, -1, 2), new(1, -1, 2), new(1, 1, 2), new(-1, 1, 2), new(0, 0, 3)] });
        car.Add(new BoxCollider());
        car.Add(new Feeling());
        car.Add(new Body { IsFast = true }).Velocity = Vector3.UnitZ * 15;
        stage.RunFrames(Frames);
    }

    sealed class Feeling : Component, IContactBegin, IContactStay
    {
        public void ContactBegin(Contact contact) => Feeler.Touched(contact, Object, Transform);
        public void ContactStay(Contact contact) { }
    }
}

namespace Kestrum;

/// <summary>
/// A board that a car passes below, on its way beside the road. Who looks at the car from behind would have to jump onto its
/// roof for half a second; instead the board is out of the picture while it hides the car. Its shadow stays.
/// </summary>
public sealed class SeenPast : Component, IEveryFrame
{
    const float Near = 15, Margin = 0.5f; // metres

    readonly List<MeshView> looks = [];

    protected override void OnStarted()
    {
        Object.GetInTree(looks, includeInactive: true);
        List<Collider> solid = [];
        Object.GetInTree(solid, includeInactive: true);
        foreach (Collider board in solid) board.IsSeenPast = true;
    }

    public void EveryFrame(float seconds)
    {
        (Vector3 Eye, Vector3 Goal)? way = Stage.Drawing.ClearWay is var (eye, goal) && Vector3.DistanceSquared(goal, Transform.Position) < Near * Near ? (eye, goal) : null;
        foreach (MeshView look in looks) look.IsAside = way is var (from, to) && IsBetween(look, from, to);
    }

    static bool IsBetween(MeshView look, Vector3 eye, Vector3 goal)
    {
        if (look.Mesh is not { Bounds: var size }) return false;
        Matrix4x4 toLocal = look.Transform.ToLocal;
        (eye, goal) = (Vector3.Transform(eye, toLocal), Vector3.Transform(goal, toLocal));
        return new Bounds(size.Min - new Vector3(Margin), size.Max + new Vector3(Margin)).IsOn(eye, goal - eye, out float distance) && distance < 1;
    }
}

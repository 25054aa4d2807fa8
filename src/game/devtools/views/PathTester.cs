/*
 * Finds the way from the player to a named object, answers with its length and leaves it drawn in
 * the world. WayTo fills the static corners and status and switches Draw on. Draw reads both
 * whenever it is called, so it shows the last way asked for and does not follow the player.
 */
namespace Kestrum;

/// <summary>Tells how somebody would walk from where the player stands, and shows it.</summary>
[Cheats("Views", "next")]
static class PathTester
{
    const float Reach = 5;

    static readonly List<Vector3> corners = new(12);
    static readonly Color complete = new(0.4f, 1, 0.45f), partial = new(1, 0.45f, 0.25f);
    static PathStatus status;

    static Scenes Scenes => Stage.Current.Scenes;

    public static string WayTo(string thing)
    {
        SceneObject goal = Scenes.Active.Roots.Select(root => root.Name == thing ? root : root.FindBelow(thing)).FirstOrDefault(static found => found != null)
            ?? throw new DemoFailure($"there is no '{thing}' here");
        WalkMap map = Scenes.FindFirst<WalkMap>() ?? throw new DemoFailure("nobody knows the ways here; the scene has no WalkMap");
        Vector3 from = Floor(map, GameWorld.Self.player?.Transform.Position ?? Stage.Current.Drawing.Camera!.Transform.Position);
        status = map.FindPath(from, Floor(map, goal.Transform.Position), corners);
        // An invalid way switches the drawing off here, before the switch below throws.
        DebugViews.Set(Draw, status != PathStatus.Invalid);
        float length = 0;
        for (int i = 1; i < corners.Count; i++) length += Vector3.Distance(corners[i - 1], corners[i]);
        // Start and goal are no corners: points at (0, 0, 0), (3, 0, 0) and (3, 0, 4) give 7.0 m
        // round 1.
        return status switch
        {
            PathStatus.Complete => $"{length:0.0} m round {Math.Max(corners.Count - 2, 0)} corners",
            PathStatus.Partial => $"only {length:0.0} m of it: something is in the way",
            _ => throw new DemoFailure($"there is no floor near '{thing}', or none near the player"),
        };
    }

    /// <summary>
    /// With no floor within Reach the place itself goes on to FindPath, and the status tells
    /// whether that was enough.
    /// </summary>
    static Vector3 Floor(WalkMap map, Vector3 near) => map.FindNearest(near, Reach, out Vector3 floor) ? floor : near;

    static void Draw(Sketch sketch)
    {
        foreach (Vector3 corner in corners) sketch.Line(corner, corner + Vector3.UnitY * 0.3f, complete);
        sketch.Path(corners, status == PathStatus.Complete ? complete : partial);
    }
}

/*
 * Draws what is otherwise unseen in a scene: names, places, sockets, colliders, trigger zones,
 * racing lines and walkable floor. Each Show property puts its drawing method into DebugViews or
 * takes it out, and asks there whether it is on, so no flag is kept here. The drawing methods get
 * a Sketch and limit themselves by Room, Street or Land. Their static lists are emptied and
 * refilled by Find, while the racing lines are loaded once and kept.
 */
namespace Kestrum;

/// <summary>What everybody needs to see. A room with secrets of its own adds a view beside its code, in the same two lines.</summary>
[Cheats("Views", "show")]
sealed class ViewCheats(GameWorld world)
{
    const float Room = 9, Street = 60, Land = 400;

    static readonly Color paint = new(1, 0.76f, 0.2f), sky = new(0.35f, 0.75f, 1), leaf = new(0.4f, 1, 0.45f), ember = new(1, 0.45f, 0.25f), chalk = new(1, 1, 0.95f);

    // Filled anew in each frame.
    static readonly List<Entity> entities = [];
    static readonly List<Socket> sockets = [];
    static readonly List<AccessorySocket> accessories = [];
    static readonly List<PlaceMarker> places = [];
    static readonly List<WalkMap> maps = [];
    static readonly List<Vector3> way = [];
    static readonly Dictionary<string, RaceSplineData> lines = [];

    static Stage Stage => Stage.Current;

    /// <summary>Which demos and quests use.</summary>
    [Icon("names")] public bool ShowNames { get => DebugViews.Has(Names); set => DebugViews.Set(Names, value); }
    public bool ShowPlaces { get => DebugViews.Has(Places); set => DebugViews.Set(Places, value); }
    public bool ShowSockets { get => DebugViews.Has(Sockets); set => DebugViews.Set(Sockets, value); }
    [Icon("outline")] public bool ShowColliders { get => DebugViews.Has(Colliders); set => DebugViews.Set(Colliders, value); }
    public bool ShowZones { get => DebugViews.Has(Zones); set => DebugViews.Set(Zones, value); }
    public bool ShowRacingLines { get => DebugViews.Has(RacingLines); set => DebugViews.Set(RacingLines, value); }

    /// <summary>Where people can stand, and their way to what the player looks at.</summary>
    public bool ShowPaths { get => DebugViews.Has(Paths); set => DebugViews.Set(Paths, value); }

    static void Names(Sketch sketch)
    {
        foreach (Entity entity in Find(entities))
            if (sketch.IsNear(entity.Transform.Position, Room))
                sketch.Name(entity.Transform.Position, entity.Object.Name, chalk);
    }

    static void Places(Sketch sketch)
    {
        foreach (PlaceMarker place in Find(places))
            foreach (RadiusPoint center in place.centers)
            {
                // Measured to the rim and not to the center: a circle of radius 50 shows until its
                // center is 450 away.
                if (!sketch.IsNear(center.p.Position, Land + center.radius)) continue;
                // Asked of the whole place, so all its circles change color together, and by the
                // eye, not the feet.
                Color color = place.CheckInside(sketch.Eye) ? leaf : paint;
                sketch.Circle(center.p.Position, center.radius, color);
                sketch.Line(center.p.Position, center.p.Position + Vector3.UnitY * 3, color);
                sketch.Name(center.p.Position + Vector3.UnitY * 3, place.Object.Name, color);
            }
    }

    static void Sockets(Sketch sketch)
    {
        foreach (Socket socket in Find(sockets)) Show(socket, paint);
        foreach (AccessorySocket socket in Find(accessories)) Show(socket, sky);

        void Show(Component socket, Color color)
        {
            if (!sketch.IsNear(socket.Transform.Position, Room)) return;
            sketch.Pose(socket.Transform);
            sketch.Name(socket.Transform.Position, socket.Object.Name, color);
        }
    }

    /// <summary>
    /// Triggers answer null and are left to Zones. The others are colored by their body: none is
    /// sky, a dynamic one ember, any other paint.
    /// </summary>
    static void Colliders(Sketch sketch) =>
        Stage.Physics.Edges.Draw(sketch.Wires, sketch.Eye, Room, static collider => collider.IsTrigger ? null : collider.Body switch
        {
            null => sky,
            { Motion: Motion.Dynamic } => ember,
            _ => paint,
        });

    /// <summary>
    /// The callback that picks the color also writes the name, so a zone is named only when
    /// Edges.Draw asks for its color.
    /// </summary>
    static void Zones(Sketch sketch) => Stage.Physics.Edges.Draw(sketch.Wires, sketch.Eye, Street, collider =>
    {
        if (!collider.IsTrigger) return null;
        sketch.Name(collider.Bounds.Center, collider.Object.Name, leaf);
        return leaf;
    });

    static void RacingLines(Sketch sketch)
    {
        // Loads only while lines is empty, so later frames reuse the assets. The key is what
        // follows the last slash, "races/path_a" giving "path_a"; Add throws if two paths end
        // alike.
        if (lines.Count == 0)
            foreach (string path in Stage.Content.List("races").Where(static path => path.Contains("path_")))
                lines.Add(path[(path.LastIndexOf('/') + 1)..], Stage.Content.Asset<RaceSplineData>(path));
        foreach ((string name, RaceSplineData line) in lines)
            for (int i = 1; i < line.points.Length; i++)
            {
                (RaceSplineData.Point from, RaceSplineData.Point to) = (line.points[i - 1], line.points[i]);
                if (!sketch.IsNear(from.position, Land)) continue;
                Vector3 above = Vector3.UnitY * 0.3f;
                sketch.Line(from.position + above, to.position + above, paint);
                // The cast cuts down to whole tenths: 0.19 to 0.21 goes from 1 to 2 and is named
                // at 21 percent, while 0.21 to 0.24 stays at 2 and gets no name.
                bool isTenth = (int)(from.percent * 10) != (int)(to.percent * 10);
                if (isTenth && sketch.IsNear(to.position, Land / 2)) sketch.Name(to.position + above, $"{name} {to.percent:P0}", paint);
            }
    }

    void Paths(Sketch sketch)
    {
        const float Step = 0.5f;
        Vector3 feet = world.player is { } player ? player.Transform.Position : sketch.Eye;
        foreach (WalkMap map in Find(maps))
        {
            // From -9 to 9 in steps of 0.5 makes 37 by 37 probes, 1369 for each map in each frame,
            // so a smaller Step soon costs much. Reaching only half a step keeps a probe to floor
            // near its own grid point.
            for (float x = -Room; x <= Room; x += Step)
                for (float z = -Room; z <= Room; z += Step)
                    if (map.FindNearest(feet + new Vector3(x, 0, z), Step / 2, out Vector3 floor))
                        sketch.Line(floor, floor + Vector3.UnitY * 0.05f, leaf);
            // Without a hit within Street there is no goal, and this map keeps its floor marks but
            // gets no way. Triggers do not count as hits, and the player's own object goes to the
            // filter, as the ray begins at his eye.
            if (!Stage.Physics.Ray(sketch.Eye, Stage.Drawing.Camera!.Transform.Forward, Street, new HitFilter(LayerMask.All, WithTriggers: false, world.player?.Object), out Hit seen)) continue;
            PathStatus status = map.FindPath(feet, seen.Point, way);
            sketch.Path(way, status == PathStatus.Complete ? paint : ember);
        }
    }

    /// <summary>
    /// Hands back the very list it was given, so loops over the same list must not nest: the inner
    /// call would empty it under the outer one.
    /// </summary>
    static List<T> Find<T>(List<T> found) where T : class
    {
        found.Clear();
        Stage.Scenes.FindAll(found);
        return found;
    }
}

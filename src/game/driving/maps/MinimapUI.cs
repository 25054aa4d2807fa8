namespace Kestrum;

/// <summary>
/// A window onto a map. With somebody to follow, he stays in its middle and the map turns under him, so that ahead is always up;
/// on a full map he moves instead. With nobody, it shows a whole way.
/// </summary>
public sealed class MinimapUI : CanvasComponent, ILateFrame
{
    /// <summary>Lies below the window and turns; the map lies below it and moves.</summary>
    [Authored] Rect turning = null!, mapIcon = null!;
    [Authored] Image mapIconImage = null!;
    [Authored] Polyline lineRenderer = null!;
    [Authored] Rect finishIcon = null!, playerIcon = null!;

    /// <summary>Where a whole way begins, and which way round it goes.</summary>
    [Authored] Rect startIcon = null!;

    /// <summary>Where the player is to go. Out of sight it waits at the border.</summary>
    [Authored] Rect mapQuestObjective = null!;

    /// <summary>The key that opens the full map, in the upper right corner. The objective waits beside it.</summary>
    [Authored] Rect? key;

    /// <summary>Somebody else on the map.</summary>
    [Authored] Template mark = null!;

    /// <summary>Where else he may go for the same.</summary>
    [Authored] Template lead = null!;

    /// <summary>All of the map is to be seen, and stays where it is.</summary>
    [Authored] bool isFullMap;

    /// <summary>Meters from one side of the window to the other, for somebody who is followed.</summary>
    [Authored] float metersAcross = 300;

    /// <summary>Pixels that a whole way leaves free on each side.</summary>
    [Authored] float margin = 40;

    /// <summary>Of the way on which two signs no longer touch: what he is to do hangs at the corner of a place, and he stands at its left.</summary>
    static readonly Vector2 atCorner = new(0.75f, 0.75f), atLeft = new(-0.9f, 0);

    /// <summary>A wider screen shows more to the sides of a full map, not less of its upper and lower end.</summary>
    const float UsualAspect = 16f / 9;

    /// <summary>Pixels from the line where it starts, which may be the finish as well.</summary>
    const float FromStart = 30;

    readonly List<(Rect Icon, Transform Target, bool IsUpright)> enemies = [];
    readonly List<Rect> leads = [], places = [];
    readonly List<Vector2> line = [];
    MapData data = null!;
    Transform? player;

    [NotAuthored] public Transform? Objective { get; set; }

    /// <summary>The objective is one of them.</summary>
    [NotAuthored] public IReadOnlyList<Transform> Leads { get; set; } = [];

    /// <summary>On a course the next gate goes before any job.</summary>
    [NotAuthored] public Transform? NextGate { get; set; }

    /// <summary>Where he wants to go himself. That goes before any job.</summary>
    [NotAuthored] public Transform? Wish { get; set; }

    /// <summary>Of all these the one that he is led to.</summary>
    public Transform? Goal => NextGate ?? Wish ?? Objective;

    /// <summary>The job is the way there.</summary>
    [NotAuthored] public bool IsObjectiveDriven { get; set; }

    /// <summary>After everything has moved.</summary>
    public override int FrameOrder => 5000;

    public void SetDataForScene(ERaceSceneType scene)
    {
        data = Stage.Content.Asset<MapDataDB>(MapDataDB.File)[scene];
        mapIconImage.Sprite = data.sprite;
        Stage.Interface.ShowAhead(data.sprite);
        player = null;
        playerIcon.Object.Active = startIcon.Object.Active = lineRenderer.Object.Active = finishIcon.Object.Active = mapQuestObjective.Object.Active = false;
        RemoveAllEnemies();
    }

    /// <summary>Shows all of the way, as large as the window allows.</summary>
    public void SetPath(RaceSplineData path)
    {
        Vector2 least = new(float.MaxValue), most = new(float.MinValue);
        foreach (RaceSplineData.Point point in path.points)
        {
            Vector2 place = data.Find(point.position);
            (least, most) = (Vector2.Min(least, place), Vector2.Max(most, place));
        }
        Vector2 room = Rect.Area.Size - new Vector2(margin * 2), way = (most - least) / 2;
        float size = MathF.Min(room.X / MathF.Max(way.X, 0.01f), room.Y / MathF.Max(way.Y, 0.01f));
        mapIcon.Size = new Vector2(size);
        turning.Transform.LocalRotation = Quaternion.Identity;
        mapIcon.Position = -(least + most) / 4 * size;
        Draw(path);
        Vector2 start = OnMap(path.points[0].position);
        RaceSplineData.Point first = path.points.FirstOrDefault(point => Vector2.Distance(OnMap(point.position), start) > FromStart, path.points[0]);
        startIcon.Object.Active = true;
        startIcon.Position = OnMap(first.position);
        startIcon.Transform.LocalRotation = Along(first);
    }

    /// <summary>Who is in the middle, or moves about.</summary>
    public Transform? Followed => player;

    /// <summary>The way that somebody asked for; empty without one.</summary>
    public void ShowWay(List<Vector3> way)
    {
        if (lineRenderer.Object.Active != way.Count > 1) lineRenderer.Object.Active = way.Count > 1;
        line.Clear();
        foreach (Vector3 place in way) line.Add(OnMap(place) + mapIcon.Size / 2);
        lineRenderer.Show(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(line));
    }

    public void SetPlayer(Transform player, RaceSplineData? path = null)
    {
        this.player = player;
        playerIcon.Object.Active = true;
        Vector2 window = Rect.Area.Size;
        mapIcon.Size = data.worldSize * data.worldScale * 2 * ((isFullMap ? MathF.Min(window.X, window.Y * UsualAspect) : window.X) / metersAcross);
        if (path != null) Draw(path);
        Follow(player);
    }

    public void AddEnemy(Transform target) => enemies.Add((mark.Spawn(mapIcon.Object).Get<Rect>()!, target, false));

    /// <summary>Somebody with a sign of his own, which never stands on its head.</summary>
    public void AddPerson(Template sign, Transform target) => enemies.Add((sign.Spawn(mapIcon.Object).Get<Rect>()!, target, true));

    public void RemoveAllEnemies()
    {
        foreach ((Rect icon, _, _) in enemies) icon.Object.Destroy();
        enemies.Clear();
    }

    /// <summary>Something that stays where it is.</summary>
    public SceneObject PutOnMap(Template thing, Vector3 place)
    {
        SceneObject put = thing.Spawn(mapIcon.Object);
        Rect sign = put.Get<Rect>()!;
        sign.Position = OnMap(place);
        places.Add(sign);
        return put;
    }

    public void LateFrame(float seconds)
    {
        if (player.IsAlive()) Follow(player);
    }

    void Follow(Transform player)
    {
        Vector3 ahead = player.Forward;
        float yaw = MathF.Atan2(ahead.X, ahead.Z);
        if (isFullMap)
        {
            playerIcon.Position = BesidePlace(OnMap(player.Position), playerIcon, atLeft);
            playerIcon.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -yaw);
        }
        else
        {
            mapIcon.Position = -OnMap(player.Position);
            turning.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, yaw);
        }
        foreach ((Rect icon, Transform target, bool isUpright) in enemies)
        {
            bool isThere = target.IsAlive() && target != player && target.Object.ActiveInTree;
            if (icon.Object.Active != isThere) icon.Object.Active = isThere;
            if (!isThere) continue;
            icon.Position = OnMap(target.Position);
            if (isUpright && !isFullMap) icon.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -yaw);
        }
        ShowLeads(yaw);
        ShowObjective(yaw);
    }

    void ShowLeads(float yaw)
    {
        while (leads.Count < Leads.Count) leads.Add(lead.Spawn(mapIcon.Object).Get<Rect>()!);
        for (int i = 0; i < leads.Count; i++)
        {
            bool isShown = NextGate == null && i < Leads.Count && Leads[i] != Objective && Leads[i].IsAlive();
            if (leads[i].Object.Active != isShown) leads[i].Object.Active = isShown;
            if (!isShown) continue;
            leads[i].Position = BesidePlace(OnMap(Leads[i].Position), leads[i], atCorner);
            if (!isFullMap) leads[i].Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -yaw);
        }
    }

    void ShowObjective(float yaw)
    {
        Transform? goal = Goal;
        bool isShown = goal.IsAlive();
        if (mapQuestObjective.Object.Active != isShown) mapQuestObjective.Object.Active = isShown;
        if (!isShown) return;
        Vector2 place = mapIcon.Position + BesidePlace(OnMap(goal!.Position), mapQuestObjective, atCorner), most = (Rect.Area.Size - mapQuestObjective.Area.Size) / 2;
        if (!isFullMap) place = Vector2.Transform(place, Matrix3x2.CreateRotation(yaw));
        mapQuestObjective.Position = BesideKey(Vector2.Clamp(place, -most, most));
    }

    /// <summary>Beside the sign that it would hide.</summary>
    Vector2 BesidePlace(Vector2 at, Rect mark, Vector2 side)
    {
        foreach (Rect place in places)
        {
            Vector2 touching = (place.Size + mark.Size) / 2, away = Vector2.Abs(at - place.Position);
            if (away.X < touching.X && away.Y < touching.Y) return place.Position + touching * side;
        }
        return at;
    }

    Vector2 BesideKey(Vector2 place)
    {
        if (key == null) return place;
        Vector2 free = Rect.Area.Size / 2 + key.Position - key.Size - mapQuestObjective.Area.Size / 2, over = place - free;
        if (over.X <= 0 || over.Y <= 0) return place;
        return over.X < over.Y ? place with { X = free.X } : place with { Y = free.Y };
    }

    /// <summary>Counted from the middle of the picture.</summary>
    Vector2 OnMap(Vector3 place) => data.Find(place) * mapIcon.Size / 2;

    void Draw(RaceSplineData path)
    {
        lineRenderer.Object.Active = finishIcon.Object.Active = true;
        line.Clear();
        for (int i = 0; i < path.points.Length - 1; i += 2) line.Add(OnMap(path.points[i].position) + mapIcon.Size / 2);
        line.Add(OnMap(path.points[^1].position) + mapIcon.Size / 2);
        lineRenderer.Show(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(line));
        RaceSplineData.Point end = path.points[^1];
        finishIcon.Position = OnMap(end.position);
        finishIcon.Transform.LocalRotation = Along(end);
    }

    static Quaternion Along(RaceSplineData.Point point) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.Atan2(point.forward.X, point.forward.Z));
}

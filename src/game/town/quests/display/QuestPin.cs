namespace Kestrum;

/// <summary>A plate on the screen over somebody or something in the world, with its name and how far it is.</summary>
public sealed class QuestPin : CanvasComponent
{
    const float Reach = 3, Talks = 8, Chest = 1.3f, Aimed = 220; // metres, pixels

    [Handed] readonly IWithPlayer world = null!;
    [Authored] SceneObject plate = null!;
    [Authored] Signpost sign = null!;
    [Authored] Image icon = null!;
    [Authored] Label text = null!, distance = null!;

    /// <summary>At the left and the right end, for what is out of sight there.</summary>
    [Authored] SceneObject toLeft = null!, toRight = null!;

    string shownName = "";
    int shownLanguage = -1, side;
    (int Side, int EighthsBack) shownBack;

    /// <summary>In meters.</summary>
    public float Away { get; private set; }

    /// <summary>What its plate keeps clear of: all panels, and the plates of those pins that lie above it. These need not make room in turn.</summary>
    public void FindPanels(List<ClearOfMarkers> panels)
    {
        Stage.Scenes.FindAll(panels, includeInactive: true);
        SceneObject[] pins = [.. Object.Parent!.Children];
        int own = Array.IndexOf(pins, Object);
        panels.RemoveAll(panel => panel.Object.GetUpwards<QuestPin>(includeInactive: true) is { } other && Array.IndexOf(pins, other.Object) <= own);
    }

    public void Hide() => SetShown(plate, false);

    public bool Covers(QuestPin other)
    {
        if (!plate.Active || !other.plate.Active) return false;
        Rect one = plate.Get<Rect>()!, two = other.plate.Get<Rect>()!;
        Vector2 apart = Vector2.Abs(one.Position - two.Position) * 2, sizes = one.Area.Size + two.Area.Size;
        return apart.X < sizes.X && apart.Y < sizes.Y;
    }

    /// <summary>What is out of sight waits at the border, or is not shown at all.</summary>
    /// <param name="isInSky">High over it, as signs hang over a road: lower is what a driver looks at.</param>
    /// <param name="byRoad">In meters, when it stands for more than its own place.</param>
    /// <param name="thing">Where a finger on it leads him.</param>
    public void Show(Camera camera, List<ClearOfMarkers> panels, Vector3 at, Sprite how, string name, bool waitsAtBorder, bool isInSky = false, float? byRoad = null, Entity? thing = null)
    {
        Rect area = plate.Get<Rect>()!;
        MarkerPlace place = MarkerPlace.Find(Rect, area.Area.Size / 2, camera, at, panels, isInSky ? Rect.Area.Size.Y : MarkerPlace.AboveThing, side);
        side = place.Side;
        // Before him his head is above the picture, or so high in it that the plate would slide down onto his face.
        bool isAimedAt = place.Depth is > 0 and < Reach && Vector2.Distance(place.Thing, Rect.Area.Size / 2) < Aimed
            || place.Depth is > 0 and < Talks && place.Thing.Y > place.Position.Y && MathF.Abs(place.Thing.X - place.Position.X) < Aimed;
        SetShown(plate, !isAimedAt && (waitsAtBorder || place is { Depth: > 0, Side: 0 }));
        if (!plate.Active) return;
        area.Position = place.Position;
        sign.Thing = thing;
        sign.Place = !thing.IsAlive() ? at : thing.Transform.Position + (thing is NpcController ? Chest * Vector3.UnitY : default);
        SetShown(toLeft, place.Side < 0);
        SetShown(toRight, place.Side > 0);
        if (place.Side != 0) PointBack(place);
        icon.Sprite = how;
        Away = Vector3.Distance(Eyes(camera), at);
        distance.Text = MarkerPlace.HowFar(byRoad ?? Away);
        Write(name);
    }

    /// <summary>As on the map beside it, which turns with him: down is behind him.</summary>
    void PointBack(MarkerPlace place)
    {
        if ((place.Side, place.EighthsBack) == shownBack) return;
        shownBack = (place.Side, place.EighthsBack);
        (place.Side < 0 ? toLeft : toRight).Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -place.Side * place.EighthsBack * MathF.PI / 4);
    }

    /// <summary>The camera behind his car swings round with every turn, and he comes no nearer by it.</summary>
    Vector3 Eyes(Camera camera) => world.player is { state.flags.IsInCar: true } player ? player.Transform.Position : camera.Transform.Position;

    void Write(string name)
    {
        if (name == shownName && shownLanguage == RLM.LanguageIndex) return;
        (shownName, shownLanguage) = (name, RLM.LanguageIndex);
        text.Text = RLM.TranslateName(name);
        SetShown(text.Object, name != "");
    }

    static void SetShown(SceneObject what, bool shown)
    {
        if (what.Active != shown) what.Active = shown;
    }
}

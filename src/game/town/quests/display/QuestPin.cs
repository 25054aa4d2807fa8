namespace Kestrum;

/// <summary>A plate on the screen over somebody or something in the world, with its name and how far it is.</summary>
public sealed class QuestPin : CanvasComponent
{
    /// <summary>Meters are counted one by one up to here, then in tens.</summary>
    const int Near = 50;
    const float Reach = 3, Aimed = 90;

    /// <summary>A drive changes the number all the time.</summary>
    static readonly Dictionary<int, string> distances = [];

    [Authored] SceneObject plate = null!;
    [Authored] Image icon = null!;
    [Authored] Label text = null!, distance = null!;

    /// <summary>At the left and the right end, for what is out of sight there.</summary>
    [Authored] SceneObject toLeft = null!, toRight = null!;

    string shownName = "";
    int shownLanguage = -1, shownMeters = -1;

    public void Hide() => SetShown(plate, false);

    /// <summary>What is out of sight waits at the border, or is not shown at all.</summary>
    public void Show(Camera camera, List<ClearOfMarkers> panels, Vector3 at, Sprite how, string name, bool waitsAtBorder)
    {
        Rect area = plate.Get<Rect>()!;
        MarkerPlace place = MarkerPlace.Find(Rect, area.Area.Size / 2, camera, at, panels);
        bool isAimedAt = place.Depth is > 0 and < Reach && Vector2.Distance(place.Thing, Rect.Area.Size / 2) < Aimed;
        SetShown(plate, !isAimedAt && (waitsAtBorder || place is { Depth: > 0, Side: 0 }));
        if (!plate.Active) return;
        area.Position = place.Position;
        SetShown(toLeft, place.Side < 0);
        SetShown(toRight, place.Side > 0);
        icon.Sprite = how;
        Write(name, Vector3.Distance(camera.Transform.Position, at));
    }

    void Write(string name, float away)
    {
        int meters = away < Near ? (int)away : (int)MathF.Round(away / 10) * 10;
        if (meters != shownMeters)
        {
            if (!distances.TryGetValue(meters, out string? words)) distances[meters] = words = $"{meters}\u00a0m";
            (shownMeters, distance.Text) = (meters, words);
        }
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

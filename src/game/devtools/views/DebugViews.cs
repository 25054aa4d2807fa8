/*
 * Draws the debug views that are switched on, once a frame, and puts their names on the canvas.
 * Set creates the one instance when a view is first turned on, keeps it in self and activates it
 * only while the list has views. Each LateFrame starts the sketch at the camera, lets the views
 * draw on it, and then ShowNames places the names they left there.
 */
namespace Kestrum;

/// <summary>Shows what the eye cannot see. Each view is a method that draws on a <see cref="Sketch"/>, and costs nothing while it is off.</summary>
public sealed class DebugViews : CanvasComponent, ILateFrame
{
    const string TemplatePath = "ui/cheats/views";
    const int MostNames = 80;

    /// <summary>Of the letters, on the canvas.</summary>
    const float LineHeight = 26, LetterWidth = 11;

    static DebugViews? self;

    public Wires wires = null!;
    public Template nameTemplate = null!;

    readonly List<Action<Sketch>> shown = [];
    readonly List<Label> labels = [];
    readonly List<(Vector2 Place, float Width)> taken = [];
    Sketch sketch = null!;

    // After everything and the camera have moved.
    public override int FrameOrder => 9_000;

    public static bool Has(Action<Sketch> view) => self.IsAlive() && self.shown.Contains(view);

    public static void Set(Action<Sketch> view, bool isOn)
    {
        if (!self.IsAlive())
        {
            if (!isOn) return;
            self = Stage.Current.Content.Template(TemplatePath).Spawn<DebugViews>()!;
            Stage.Current.Scenes.Keep(self.Object);
        }
        // Removed first even when it is turned on, so that a view set twice is listed, and drawn,
        // once.
        self.shown.Remove(view);
        if (isOn) self.shown.Add(view);
        self.Object.Active = self.shown.Count > 0;
    }

    public void LateFrame(float seconds)
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        sketch.Begin(camera.Transform.Position);
        foreach (Action<Sketch> view in shown) view(sketch);
        ShowNames(camera);
    }

    protected override void OnCreated() => sketch = new Sketch(wires);

    /// <summary>The nearest ones, as far as they do not hide each other.</summary>
    void ShowNames(Camera camera)
    {
        // Nearest first, because a name that is placed early keeps its room and later ones give
        // way.
        sketch.names.Sort((a, b) => Vector3.DistanceSquared(a.Place, sketch.Eye).CompareTo(Vector3.DistanceSquared(b.Place, sketch.Eye)));
        taken.Clear();
        foreach ((Vector3 place, string text, Color color) in sketch.names)
        {
            Vector3 seen = camera.ToScreen(place);
            if (taken.Count == MostNames) break;
            if (seen.Z <= 0 || !Take(new Vector2(MathF.Round(seen.X), MathF.Round(seen.Y)) / Rect.Canvas!.Scale, text.Length * LetterWidth)) continue;
            // Take has just added this name, so the label at index i belongs to entry i of taken;
            // labels are reused from frame to frame.
            if (taken.Count > labels.Count) labels.Add(nameTemplate.Spawn(Object).Get<Label>()!);
            Label label = labels[taken.Count - 1];
            (label.Object.Active, label.Text, label.Color, label.Rect.Position) = (true, text, color, taken[^1].Place);
        }
        for (int i = taken.Count; i < labels.Count; i++) labels[i].Object.Active = false;
    }

    /// <summary>
    /// Claims the room when it is free, so call it only for a name that will be shown. A name at
    /// 100 that is 110 wide keeps out one at 205 less than 26 above or below it.
    /// </summary>
    bool Take(Vector2 place, float width)
    {
        foreach ((Vector2 other, float itsWidth) in taken)
            if (MathF.Abs(place.Y - other.Y) < LineHeight && place.X < other.X + itsWidth && other.X < place.X + width)
                return false;
        taken.Add((place, width));
        return true;
    }
}

namespace Kestrum;

/// <summary>Shows what the eye cannot see. Each view is a method that draws on a <see cref="Sketch"/>, and costs nothing while it is off.</summary>
public sealed class DebugViews : CanvasComponent, ILateFrame
{
    const string TemplatePath = "ui/cheats/views";
    const int MostNames = 60;

    static DebugViews? self;

    public Wires wires = null!;
    public Template nameTemplate = null!;

    readonly List<Action<Sketch>> shown = [];
    readonly List<Label> labels = [];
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

    /// <summary>The nearest ones: more would hide each other.</summary>
    void ShowNames(Camera camera)
    {
        sketch.names.Sort((a, b) => Vector3.DistanceSquared(a.Place, sketch.Eye).CompareTo(Vector3.DistanceSquared(b.Place, sketch.Eye)));
        int used = 0;
        foreach ((Vector3 place, string text, Color color) in sketch.names)
        {
            Vector3 seen = camera.ToScreen(place);
            if (used == MostNames) break;
            if (seen.Z <= 0) continue;
            if (used == labels.Count) labels.Add(nameTemplate.Spawn<Label>(Object)!);
            Label label = labels[used++];
            (label.Object.Active, label.Text, label.Color) = (true, text, color);
            label.Rect.Position = new Vector2(MathF.Round(seen.X), MathF.Round(seen.Y)) / Rect.Canvas!.Scale;
        }
        for (int i = used; i < labels.Count; i++) labels[i].Object.Active = false;
    }
}

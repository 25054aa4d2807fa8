namespace Kestrum;

/// <summary>What demos can do with a <see cref="PaintedPanel"/>.</summary>
static class PaintingVerbs
{
    public static IEnumerable<DemoVerb> All =>
    [
        DemoVerb.Do("stroke across THING", step => StrokeAcross(PanelOf(step))),
        DemoVerb.Expect("paint on THING", step => PanelOf(step).Coverage > 0.02f),
        DemoVerb.Expect("no paint on THING", step => PanelOf(step).Coverage == 0),
    ];

    static PaintedPanel PanelOf(DemoStep step) => step.Thing.Get<PaintedPanel>() ?? throw new DemoFailure($"'{step.Text}' cannot be painted on");

    static void StrokeAcross(PaintedPanel panel)
    {
        Bounds bounds = panel.Object.Get<MeshView>()!.Mesh!.Bounds;
        // Where one panel has a wheel below, another has a window above.
        foreach (float height in (float[])[-0.25f, 0.2f]) panel.Stroke(OnScreen(height, -0.4f), OnScreen(height, 0.4f));

        Vector2 OnScreen(float height, float along)
        {
            Vector3 pixel = panel.Stage.Drawing.Camera!.ToScreen(panel.Transform.PointToWorld(bounds.Center + bounds.Size * new Vector3(0, height, along)));
            return new Vector2(pixel.X, pixel.Y);
        }
    }
}

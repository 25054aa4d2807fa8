namespace Kestrum;

/// <summary>The ring on the ground round a place where something can be done. It wears one color for whoever stands in it, and another for who does not.</summary>
public sealed class ColoredParticles : Component
{
    const int Corners = 48;
    const float AboveGround = 0.06f, LooksFrom = 3, LooksDown = 8;

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);

    public List<Particles> particles = [];
    public Color activeColors = Color.White, passiveColors = Color.White;

    /// <summary>In meters.</summary>
    public float radius = 3, width = 0.07f;

    LineView? line;
    Color color;

    public void SetActive() => SetColors(activeColors);
    public void SetPassive() => SetColors(passiveColors);
    public void TurnOn() => Object.Active = true;
    public void TurnOff() => Object.Active = false;

    protected override void OnCreated()
    {
        if (color == default) color = passiveColors;
        Object.GetInTree(particles, includeInactive: true);
        foreach (Particles motes in particles) motes.Radius = radius;
    }

    /// <summary>It lies on whatever ground is there by then.</summary>
    protected override void OnStarted()
    {
        line = Object.Add(new LineView { Width = new Vector2(width), Shine = 1, Lit = 0, Brightness = 1.3f });
        for (int i = 0; i <= Corners; i++)
        {
            (float sine, float cosine) = MathF.SinCos(i * MathF.Tau / Corners);
            Vector3 above = Transform.PointToWorld(new Vector3(sine * radius, LooksFrom, cosine * radius));
            float down = Stage.Physics.Ray(above, -Vector3.UnitY, LooksDown, ground, out Hit hit) ? hit.Distance : LooksFrom;
            line.Points.Add(Transform.PointToLocal(above - Vector3.UnitY * (down - AboveGround)));
        }
        SetColors(color);
    }

    void SetColors(Color color)
    {
        this.color = color;
        foreach (Particles motes in particles) motes.Tint = color;
        if (line != null) line.Colors = [color];
    }
}

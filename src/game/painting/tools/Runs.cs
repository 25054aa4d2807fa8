namespace Kestrum;

/// <summary>What a surface cannot hold runs down on it and leaves a line: paint where the gun stayed too long, water at once.</summary>
public sealed class Runs : Component, IEveryFrame
{
    const int Most = 24;

    /// <summary>In meters. The gun stays as long as it does not leave this.</summary>
    const float Spot = 0.07f;

    /// <summary>In meters: how far a run gets between two looks at the surface, and how far that may bend away.</summary>
    const float Step = 0.004f, Bend = 0.04f;

    /// <summary>In meters: the drop at its end, and how much wider that is.</summary>
    const float Drop = 0.016f, Swelling = 1.35f;

    /// <summary>Flatter than this, as a sine, nothing runs.</summary>
    const float LeastSlope = 0.35f;

    const int DropsPerRun = 2;

    readonly Trickle[] trickles = new Trickle[Most];
    readonly Random random = new(7);
    Vector3 spot;
    float stayed, sinceRun;

    /// <summary>In seconds: how long a surface holds what comes, and then until the next run.</summary>
    public float patience = 0.9f, pause = 0.3f;

    /// <summary>In meters: so far round the spot they begin, and from, to: how wide and how long they are.</summary>
    public float spread = 0.04f;
    public Vector2 width = new(0.006f, 0.01f), length = new(0.1f, 0.3f);

    /// <summary>In meters a second on a wall.</summary>
    public float speed = 0.12f;
    [Limits(0, 1)] public float opacity = 0.8f;

    /// <summary>What falls from the lower edge.</summary>
    public Particles? drops;

    /// <summary>How far it stands out.</summary>
    [Limits(0, 1)] public float height = 0.7f;

    /// <summary>More of it has come down there. Without a color, what was below comes to light.</summary>
    public void Wet(Hit hit, Color? color, float seconds)
    {
        if (Vector3.DistanceSquared(hit.Point, spot) > Spot * Spot) (spot, stayed) = (hit.Point, 0);
        stayed += seconds;
        sinceRun += seconds;
        if (stayed < patience || sinceRun < pause || hit.Object.Get<PaintCanvas>() is not { } canvas) return;
        sinceRun = 0;
        for (int i = 0; i < Most; i++)
        {
            if (trickles[i].Canvas != null) continue;
            Vector3 aside = Vector3.Cross(hit.Normal, Vector3.UnitY) * (Between(-1, 1) * spread);
            trickles[i] = new Trickle { Canvas = canvas, Place = hit.Point + aside, Normal = hit.Normal, Color = color, Radius = Between(width.X, width.Y), Left = Between(length.X, length.Y) };
            return;
        }
    }

    public void EveryFrame(float seconds)
    {
        for (int i = 0; i < Most; i++)
            if (trickles[i].Canvas != null)
                Advance(ref trickles[i], seconds);
    }

    void Advance(ref Trickle run, float seconds)
    {
        Vector3 down = run.Normal * run.Normal.Y - Vector3.UnitY;
        float slope = down.Length();
        if (slope < LeastSlope || !run.Canvas!.IsAlive())
        {
            run = default;
            return;
        }
        // It hesitates, and is slower the less there is of it.
        run.Way += seconds * speed * slope * Math.Clamp(run.Left / length.X, 0.25f, 1) * Between(0.4f, 1.6f);
        while (run.Way >= Step)
        {
            run.Way -= Step;
            run.Left -= Step;
            Vector3 next = run.Place + down / slope * Step;
            bool goesOn = Stage.Physics.Ray(next + run.Normal * Bend, -run.Normal, 2 * Bend, PaintSurface.InTheWay, out Hit hit) && hit.Object == run.Canvas.Object;
            if (run.Left <= 0 || !goesOn)
            {
                if (!goesOn) FallOff(run);
                run = default;
                return;
            }
            (run.Place, run.Normal) = (hit.Point, hit.Normal);
            run.Canvas.Trace(run.Place, run.Radius * (run.Left < Drop ? Swelling : 1), run.Color, opacity, height);
        }
    }

    void FallOff(in Trickle run)
    {
        if (drops == null) return;
        drops.Transform.Position = run.Place + run.Normal * run.Radius;
        drops.Tint = run.Color ?? Color.White;
        drops.Emit(DropsPerRun);
    }

    float Between(float from, float to) => float.Lerp(from, to, random.NextSingle());

    struct Trickle
    {
        public PaintCanvas? Canvas;
        public Vector3 Place, Normal;
        public Color? Color;
        public float Radius, Left, Way;
    }
}

namespace Kestrum;

/// <summary>One vinyl of a <see cref="Livery"/>.</summary>
[Authored]
public sealed class LiveryVinyl
{
    [MainField] public Texture picture = null!;

    /// <summary>From where one looks at it.</summary>
    public DecalPoint side;

    /// <summary>In meters from the middle of the car, as seen from there: along the car or to its right, and up; on top, to the right and forwards.</summary>
    public Vector2 at;

    /// <summary>In meters.</summary>
    public Vector2 size = new(0.5f);
    public float angle;
    public Color color = Color.White;

    /// <summary>The same on the other side, so that letters can still be read.</summary>
    public bool onBothSides;
}

/// <summary>What somebody else has stuck onto his car. It is drawn once, when the car comes.</summary>
public sealed class Livery : Component, IChecked
{
    /// <summary>In pixels: others are seldom near.</summary>
    const int PictureSize = 1024;
    const float Outside = 6;

    /// <summary>The frame in which one was last drawn. All cars of a race come at once, and each picture is new memory.</summary>
    static long lastDrawn;

    readonly StickySurface paint = new(MeshPainter.Outside, PictureSize, PictureSize);

    [MainField] public List<LiveryVinyl> vinyls = [];

    protected override void OnStarted() => Stage.Tasks.Forget(Show());
    protected override void OnDestroyed() => paint.Free();

    async Task Show()
    {
        List<MeshView> views = [];
        Object.GetInTree(views, includeInactive: true);
        Matrix4x4.Invert(Transform.ToWorld, out Matrix4x4 toCar);
        paint.SetPieces([.. views.Where(static view => view.Mesh?.Slots.Any(static slot => slot.Name == MeshPainter.Outside) == true).Select(view => (view, view.Transform.ToWorld * toCar))]);
        await paint.Prepare();
        await Stage.Drawing.ShowAhead([.. vinyls.Select(static one => one.picture)]);
        if (!this.IsAlive()) return;
        var found = new List<Overlay>();
        foreach (LiveryVinyl one in vinyls)
        {
            Add(one, one.side, one.at);
            if (one.onBothSides) Add(one, one.side == DecalPoint.Left ? DecalPoint.Right : DecalPoint.Left, one.at with { X = -one.at.X });
        }
        // Together they would hold up a loading screen: first the picture that they lie in, then its smaller sizes, for which a driver makes a shader.
        foreach (Action step in (Action[])[paint.Begin, paint.Finish, () => paint.Stick([.. found.Take(1)]), () => paint.Stick([.. found])])
        {
            do await Stage.Tasks.NextFrame();
            while (lastDrawn == Stage.Clock.Frame);
            lastDrawn = Stage.Clock.Frame;
            if (!this.IsAlive()) return;
            step();
        }
        paint.Settle();

        void Add(LiveryVinyl one, DecalPoint side, Vector2 at)
        {
            (Vector3 from, Vector3 way) = RayTo(side, at);
            if (!paint.Meet(from, way, out SkinHit hit)) return;
            var record = new DecalSave { decalPointIndex = (int)side, angle = one.angle, rotation = hit.Normal };
            found.Add(new Overlay { Picture = one.picture, Place = hit.Place, Normal = hit.Normal, Up = new Vinyl("", record).Up, Size = one.size, Tint = one.color });
        }
    }

    static (Vector3 From, Vector3 Way) RayTo(DecalPoint side, Vector2 at) => side switch
    {
        DecalPoint.Left => (new Vector3(-Outside, at.Y, -at.X), Vector3.UnitX),
        DecalPoint.Right => (new Vector3(Outside, at.Y, at.X), -Vector3.UnitX),
        DecalPoint.Front => (new Vector3(-at.X, at.Y, Outside), -Vector3.UnitZ),
        DecalPoint.Rear => (new Vector3(at.X, at.Y, -Outside), Vector3.UnitZ),
        _ => (new Vector3(at.X, Outside, at.Y), -Vector3.UnitY),
    };

    void IChecked.Check(Complaints complaints)
    {
        foreach (LiveryVinyl one in vinyls)
            if (one.onBothSides && one.side is not (DecalPoint.Left or DecalPoint.Right))
                complaints.Add(nameof(vinyls), $"only what is on the left or the right can be on both sides, not '{one.side}'");
    }
}

namespace Kestrum;

/// <summary>Sprays the color that was chosen at the <see cref="PaintCan"/>.</summary>
public sealed class PaintGun : PaintInstrument
{
    [Handed] readonly IWithPlayer world = null!;
    public Particles sprayParticles = null!;
    public List<Particles> coloredParticles = [];

    /// <summary>The nozzle, and what one sees of the paint in the cup.</summary>
    public Transform rayOrigin = null!;
    public MeshView paint = null!;
    public Offer anotherColor = new();
    public Runs? runs;

    /// <summary>The first one is on it.</summary>
    public List<Nozzle> nozzles = [];

    /// <summary>The color that was ordered, beside the one in the cup.</summary>
    public Template? colors;

    SceneObject? shownColors;
    PaintCan? tins;

    public override SurfaceWork Work => SurfaceWork.Paint;

    [NotAuthored] public Nozzle? Fitted { get; private set; }

    /// <summary>As opaque as it is thick.</summary>
    public Color Color => brush.brushColor ?? Color.White;

    /// <summary>1 as it comes from the tin. Thinned paint covers less at a time.</summary>
    [NotAuthored]
    public float Thickness
    {
        get;
        set
        {
            field = value;
            SetSprayColor(Color);
        }
    } = 1;

    public override bool CanUseOn(Entity? seen) => IsForColor(seen) || base.CanUseOn(seen);
    public override Offer MainFor(Entity? seen) => IsForColor(seen) && !active ? anotherColor : base.MainFor(seen);

    /// <summary>While nobody wants anything painted, that button puts it down.</summary>
    public override Offer? OtherFor(Entity? seen) => IsForColor(seen) || world.player?.assembler?.Surfaces.SurfaceJob is not { Work: SurfaceWork.Paint } ? null : anotherColor;

    public override Offer? NeededFirst => world.player?.assembler?.Surfaces.SurfaceJob is { Work: SurfaceWork.Paint } job && !brush.IsRight(job.Wanted) ? anotherColor : null;

    public override void Use(PlayerController player)
    {
        if (!active && IsForColor(player.state.entLookAt)) Tins!.OpenUI(player, this);
        else base.Use(player);
    }

    /// <summary>The tins are never far.</summary>
    public override void UseOther(PlayerController player)
    {
        UpdateInstrumentState(false);
        Tins?.OpenUI(player, this);
    }

    public override void UpdateInstrumentState(bool state)
    {
        if (state == active) return;
        base.UpdateInstrumentState(state);
        if (state) sprayParticles.Play();
        else sprayParticles.Stop();
    }

    public void SetSprayColor(Color newColor)
    {
        brush.brushColor = newColor with { A = Thickness };
        foreach (Particles cloud in coloredParticles) cloud.Tint = newColor with { A = 1 };
        foreach (MeshSlot slot in paint.Mesh!.Slots) paint.Change(slot.Name).Color = newColor with { A = 1 };
    }

    public void Fit(Nozzle nozzle)
    {
        Fitted = nozzle;
        brush = nozzle.brush.With(Color);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Fit(nozzles[0]);
        SetSprayColor(Color);
        shownColors = colors?.Spawn();
    }

    protected override void OnDestroyed()
    {
        if (shownColors.IsAlive()) shownColors.Destroy();
        base.OnDestroyed();
    }

    PaintCan? Tins => tins.IsAlive() ? tins : tins = Stage.Scenes.FindFirst<PaintCan>();

    bool IsForColor(Entity? seen) => seen != null && Tins is { } can && (seen == can || seen == can.bench);

    protected override void Aim(Hit? hit, Vector3 far, float seconds)
    {
        rayOrigin.Rotation = ((hit?.Point ?? far) - rayOrigin.Position).LookRotation();
        // Thick paint looks darker.
        if (hit is { } met) runs?.Wet(met, Color.Mix(Color with { A = 1 }, new Color(0, 0, 0), 0.12f), seconds);
    }
}

namespace Kestrum;

/// <summary>A jet of water that takes dirt off.</summary>
public sealed class PaintCleaner : PaintInstrument
{
    [Handed] readonly IWithPlayer world = null!;

    /// <summary>Nearer than this, in meters, the splash stays where it was: it would be in the player's face.</summary>
    public float MinDist = 0.25f;

    public Particles waterFx = null!, waterHit = null!;

    /// <summary>In meters: how far the jet spreads on what no customer has ordered, and how much of the dirt there one stroke takes.</summary>
    const float SpotSize = 0.19f, SpotOpacity = 0.6f;

    /// <summary>From where on the jet falls short of a car that he means all the same, and how soon he is told again.</summary>
    const float Means = 14, TellsAgain = 5;

    /// <summary>In meters: how far its drops fly to all sides.</summary>
    const float Scatters = 0.35f;

    readonly Collider[] splashed = new Collider[32];
    double told = double.NegativeInfinity;

    /// <summary>What the main button does where nothing is dirty.</summary>
    public Offer splash = new();

    /// <summary>The nozzle.</summary>
    public Transform rayOrigin = null!;
    public Runs? runs;

    public override SurfaceWork Work => SurfaceWork.Clean;

    /// <summary>Water does no harm anywhere, but doors open and people talk.</summary>
    public override bool CanUseOn(Entity? seen) => base.CanUseOn(seen) || seen is not (DoorCarPart or HeroEntity or GenericItemSlot or CarTrunk);

    public override Offer MainFor(Entity? seen) => active || base.CanUseOn(seen) || seen is PaintableSurface { Dirtiness: > 0 } ? base.MainFor(seen) : splash;

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        Offer.Check(complaints, nameof(splash), splash);
    }

    /// <summary>The splash is there.</summary>
    [NotAuthored]
    public bool HitFxState
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            if (value) waterHit.Play();
            else waterHit.Stop();
        }
    }

    public override void UpdateInstrumentState(bool state)
    {
        if (state == active) return;
        base.UpdateInstrumentState(state);
        if (state) waterFx.Play();
        else
        {
            HitFxState = false;
            waterFx.Stop();
        }
    }

    protected override void Stroke(Vector3 from, Vector3 way)
    {
        base.Stroke(from, way);
        if (Stage.Physics.Ray(from, way, Reach, PaintSurface.InTheWay, out Hit hit) && hit.Object.Get<PaintableSurface>() is { } other)
            other.Paint(brush.CloudAt(hit.Point, SpotSize, way), SpotOpacity);
    }

    protected override void Aim(Hit? hit, Vector3 far, float seconds)
    {
        Vector3 way = (hit?.Point ?? far) - rayOrigin.Position;
        rayOrigin.Rotation = way.LookRotation();
        Scatter(way);
        // It ends where it hits.
        float flight = way.Length() / waterFx.Speed.Y;
        waterFx.Life = new Vector2(flight, flight * 1.1f);
        if (hit is { } met)
        {
            if (world.player?.assembler?.Surfaces.SurfaceJob?.Work == Work) runs?.Wet(met, null, seconds);
            if (way.Length() < MinDist) return;
            waterHit.Transform.SetPose(met.Point, met.Normal.LookRotation());
        }
        else TellWhoIsTooFar(far, way);
        HitFxState = hit != null;
    }

    /// <summary>Whoever stands beside the jet is wet as well.</summary>
    void Scatter(Vector3 way)
    {
        float length = way.Length();
        for (float at = 2 * Scatters; at < length + Scatters; at += 1.5f * Scatters)
        {
            Vector3 place = rayOrigin.Position + way * (at / length);
            int count = Stage.Physics.OverlapSphere(place, Scatters, PaintSurface.InTheWay, splashed);
            foreach (Collider one in splashed.AsSpan(0, Math.Min(count, splashed.Length))) one.Object.GetUpwards<Entity>()?.GetWet(place);
        }
    }

    void TellWhoIsTooFar(Vector3 from, Vector3 way)
    {
        if (Stage.Clock.Seconds < told + TellsAgain || !Stage.Physics.Ray(from, Vector3.Normalize(way), Means, PaintSurface.InTheWay, out Hit hit) || hit.Object.GetUpwards<CarView>() == null) return;
        told = Stage.Clock.Seconds;
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("command_step_closer", 2, 1));
    }
}

namespace Kestrum;

/// <summary>
/// A tool that works on the outside of cars, for as long as its button is held. On a touch screen, where the same finger has
/// to aim, it works until the button is pressed again.
/// </summary>
public abstract class PaintInstrument : Tool, IEveryFrame
{
    const float SecondsBetweenStrokes = 0.05f;

    [Handed] readonly IWithPlayer world = null!;
    const float LongerThanAPress = 0.25f, SecondsToItsPlace = 0.5f;

    /// <summary>After a long frame the way of the tool is made up for, with so many strokes at most.</summary>
    const int MostStrokes = 4;

    public Offer stop = new();
    public Brush brush = new();
    public SoundSource? activeSource;

    /// <summary>The finger's part, and how far it is pulled in degrees.</summary>
    public Transform? trigger;
    public float pulled = 14;

    /// <summary>Where it was when the day began.</summary>
    (Transform Place, Vector3 Offset, Vector3 Angles)? home;

    PlayerController? worker;
    Vector3 lastWay;
    float sinceStroke, waited;

    /// <summary>The one that took it into his hand.</summary>
    bool isKeyStillDown;

    /// <summary>It is at work.</summary>
    [NotAuthored] public bool active { get; private set; }

    public abstract SurfaceWork Work { get; }

    /// <summary>In meters from the eyes.</summary>
    protected virtual float Reach => PaintSurface.CastDistance;

    /// <summary>What it does there is what the customer wants.</summary>
    public virtual bool IsRightFor(SurfaceJob job) => job.Work == Work && brush.IsRight(job.Wanted);

    public override bool IsBusy => active;

    public override Offer MainFor(Entity? seen) => active ? stop : main;

    public override bool CanUseOn(Entity? seen) => active || world.player!.state.DistanceToCastedObject <= Reach && IsFor(seen);

    public override bool IsTooFarFrom(Entity seen) => !active && world.player!.state.DistanceToCastedObject > Reach && IsFor(seen);

    /// <summary>The panel beside the one that is worked on: nobody wants it to swing open against him, and nothing is to be done there.</summary>
    public bool IsBesideWork(Entity? seen) => !active && seen is DoorCarPart { Flags.isOpen: false } && world.player?.assembler?.Surfaces.SurfaceJob?.Work == Work && !IsFor(seen);

    /// <summary>For whoever tries all the same. Water runs off.</summary>
    public void TellNothingIsWanted(Entity? seen)
    {
        if (Work != SurfaceWork.Clean && IsBesideWork(seen)) PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("msg_nothing_to_do_here", 2, 1));
    }

    public override void Use(PlayerController player)
    {
        if (active)
        {
            UpdateInstrumentState(false);
            return;
        }
        (worker, sinceStroke, lastWay) = (player, SecondsBetweenStrokes, player.Eyes.GetRay().Way);
        UpdateInstrumentState(true);
    }

    /// <summary>Begins or ends the work.</summary>
    public virtual void UpdateInstrumentState(bool state)
    {
        if (state == active) return;
        active = state;
        worker?.state.forceDefineCommands = true;
        if (trigger != null) trigger.LocalAngles = trigger.LocalAngles with { X = state ? -pulled : 0 };
        if (state) activeSource?.Play();
        else activeSource?.Stop();
    }

    /// <summary>Whoever reaches for one of them with another in his hand wants that in its place.</summary>
    public static bool IsSwapped(Entity? held, Entity? seen) => held is Wrench or PaintInstrument { active: false } && seen is PaintInstrument && seen != held;

    public void GoBack()
    {
        UpdateInstrumentState(false);
        if (home is { } own && own.Place.Object.IsAlive()) prop.PlaceAnimated(own.Place, own.Offset, own.Angles, SecondsToItsPlace);
        else base.Throw();
    }

    public override void Throw()
    {
        UpdateInstrumentState(false);
        base.Throw();
    }

    public void EveryFrame(float seconds)
    {
        if (!active)
        {
            BeginWhenItGetsThere(seconds);
            return;
        }
        if (!worker.IsAlive() || worker.state.entHeldMain != this || !worker.DoRaycast || !Stage.Input.HasTouchScreen && !worker.HoldsMain)
        {
            UpdateInstrumentState(false);
            return;
        }
        (Vector3 from, Vector3 way) = worker.Eyes.GetRay();
        bool meets = Stage.Physics.Ray(from, way, Reach, PaintSurface.InTheWay, out Hit hit);
        Aim(meets ? hit : null, from + way * Reach, seconds);

        sinceStroke += seconds;
        int strokes = Math.Min((int)(sinceStroke / SecondsBetweenStrokes), MostStrokes);
        if (strokes == 0) return;
        sinceStroke %= SecondsBetweenStrokes;
        for (int i = 1; i <= strokes; i++) Stroke(from, Vector3.Lerp(lastWay, way, (float)i / strokes));
        lastWay = way;
    }

    /// <summary>Whoever holds the button down before he aims at anything means it as well.</summary>
    void BeginWhenItGetsThere(float seconds)
    {
        bool isInHand = world.player?.state.entHeldMain == this;
        isKeyStillDown = !isInHand || isKeyStillDown && world.player!.HoldsMain;
        bool isWanted = isInHand && !isKeyStillDown && world.player is { DoRaycast: true, HoldsMain: true };
        waited = isWanted ? waited + seconds : 0;
        if (waited > LongerThanAPress && CanUseOn(world.player!.state.entLookAt)) Use(world.player);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (Object.Parent is { } place) home = (place.Transform, Transform.LocalPosition, Transform.LocalAngles);
    }

    protected override void OnDisabled()
    {
        UpdateInstrumentState(false);
        base.OnDisabled();
    }

    bool IsFor(Entity? seen) => seen switch
    {
        // One would work at its inside: he shuts it first.
        DoorCarPart { Flags.isOpen: true } => false,
        MainCarPart part => IsWanted(part.Flags.paintable, part.Flags.polishable),
        CarBase body => IsWanted(body.paintable, body.polishable),
        _ => false,
    };

    /// <summary>Shows where it works now; without a hit, into the air.</summary>
    protected abstract void Aim(Hit? hit, Vector3 far, float seconds);

    /// <summary>What is ready for one kind of work is spoiled by no other: only a wrong color undoes anything.</summary>
    protected virtual void Stroke(Vector3 from, Vector3 way)
    {
        if (worker!.assembler is { Surfaces.SurfaceJob: { } job } assembler && job.Work == Work) assembler.Surfaces.ApplyPaintInstrument(from, way, brush, IsRightFor(job), Reach);
    }

    protected virtual bool IsWanted(bool paintable, bool polishable) => paintable && world.player?.assembler?.Surfaces.SurfaceJob?.Work == Work;
}

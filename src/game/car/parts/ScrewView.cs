namespace Kestrum;

/// <summary>A bolt. It stands where it is when tight; loose it sticks out.</summary>
public sealed class ScrewView : Component
{
    /// <summary>In the names of a model's bolts.</summary>
    internal const string Mark = ".screw.";

    const int Turns = 3;
    const float HigherEach = 0.04f;

    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithMarks marks = null!;

    // A bolt's head is smaller than what a person can hit from two meters.
    const float TapRadius = 0.022f;

    [Authored] float screwingTime = 0.5f;

    Collider? tap;
    Vector3 screwedPosition, seenAside;
    Quaternion screwedRotation;
    float seenSmaller = 1;
    bool knowsItsPlace;

    /// <summary>Which bolt of the saved ones it is.</summary>
    public int screwIndex;

    /// <summary>How far it sticks out while loose, in meters.</summary>
    public float looseLength = 0.025f;

    /// <summary>Once it is tight a cap lies over it.</summary>
    [NotAuthored] public bool IsCapped { get; set; }

    /// <summary>Of what a beginner takes to turn it.</summary>
    [NotAuthored] public float ShareOfTime { get; set; } = 1;

    /// <summary>In seconds: until then the wrench is on its way to it.</summary>
    [NotAuthored] public float ReachedAfter { get; set; }

    public bool isInstalled { get; private set; }

    /// <summary>For the eyes: it has stopped turning.</summary>
    public bool IsIn => isInstalled && !isTurning;

    bool isTurning;

    (Mesh? Mesh, List<Material> Materials, Dictionary<string, MaterialChange> Changes)? plain;

    HighlightEffect Effect => field ??= Object.GetOrAdd<HighlightEffect>();

    /// <summary>It must be tight at this moment.</summary>
    public void Init()
    {
        if (knowsItsPlace) return;
        (screwedPosition, screwedRotation, knowsItsPlace) = (Transform.LocalPosition, Transform.LocalRotation, true);
        Object.Layer = Layer.Bolt;
    }

    public void SetScrewedState()
    {
        Init();
        Object.Active = true;
        (isInstalled, isTurning) = (true, false);
        Transform.SetLocalPose(screwedPosition, screwedRotation);
        ComeBack();
        if (IsCapped) Object.Get<MeshView>()?.Enabled = false;
        OffCollider();
        HighlightOff();
    }

    public void SetUnscrewedState()
    {
        Init();
        Object.Active = true;
        if (IsCapped) Object.Get<MeshView>()?.Enabled = true;
        isInstalled = false;
        ComeBack();
        Transform.SetLocalPose(screwedPosition + Vector3.Transform(Vector3.UnitY * looseLength, screwedRotation), screwedRotation);
    }

    /// <summary>Its part is off the car: loose, it would hover beside that.</summary>
    public void PutAway()
    {
        SetUnscrewedState();
        Object.Active = false;
    }

    /// <summary>Loose, marked, and ready for the wrench.</summary>
    public void Offer()
    {
        SetUnscrewedState();
        ShowHead();
        SetCollider(true);
        HighlightOn();
    }

    /// <summary>
    /// What hides it cannot be looked through: so it comes nearer to the eyes, and is as much smaller, until it is tight. They see no
    /// difference.
    /// </summary>
    /// <param name="share">Of the way from the eyes.</param>
    public void ComeBefore(Vector3 eyes, float share)
    {
        Vector3 before = Transform.LocalPosition;
        Transform.Position = Vector3.Lerp(eyes, Transform.Position, share);
        (seenAside, seenSmaller) = (Transform.LocalPosition - before, share);
        Transform.LocalScale *= share;
    }

    void ComeBack()
    {
        Transform.LocalScale /= seenSmaller;
        (seenAside, seenSmaller) = (default, 1);
    }

    /// <summary>Turns it in. It counts as tight at once, so that a second tap changes nothing.</summary>
    public void Screw()
    {
        if (isInstalled)
        {
            Clog.LogError($"Trying to screw on installed screw! {Object.Name}");
            return;
        }
        isInstalled = isTurning = true;
        HighlightOff();
        Transform.TurnBy(new Vector3(0, 360 * Turns, 0), screwingTime * ShareOfTime).After(ReachedAfter);
        Transform.MoveLocallyTo(screwedPosition + seenAside, screwingTime * ShareOfTime).After(ReachedAfter).OnEnd(SitTight);
    }

    /// <summary>Its part comes off: it was tight a moment ago, and is put away already.</summary>
    public void TurnOut(float after, float seconds)
    {
        Vector3 loose = Transform.LocalPosition;
        Object.Active = true;
        Transform.LocalPosition = screwedPosition;
        Transform.TurnBy(new Vector3(0, -360 * Turns, 0), seconds).After(after).OnStart(() => world.asmSounds?.PlayBoltTight(Size, Transform.Position));
        Transform.MoveLocallyTo(loose, seconds).After(after).OnEnd(() => Object.Active = Object.GetUpwards<MainCarPart>() is { Flags.IsInstalled: true });
    }

    /// <summary>Nobody works on it any more. A tight one need not be found again.</summary>
    public void LeaveAlone()
    {
        HighlightOff();
        OffCollider();
        if (!isInstalled) SetUnscrewedState();
        if (!isInstalled || plain is not { } own || Object.Get<MeshView>() is not { } view) return;
        (view.Mesh, view.Materials, view.Changes, plain) = (own.Mesh, own.Materials, own.Changes, null);
    }

    public void HighlightOn()
    {
        if (marks.highlightConfig is { } looks) Effect.ProfileLoad(looks.Bolt);
        Stress(true);
    }

    public void HighlightOff() => Stress(false);

    void Stress(bool on)
    {
        Effect.highlighted = on;
        Object.Get<MeshView>()?.KeepsShape = on;
    }

    public void OffCollider() => SetCollider(false);

    internal void SetCollider(bool on)
    {
        if (tap == null && !on) return;
        tap ??= Object.Add(new SphereCollider { Radius = TapRadius, IsTrigger = true });
        tap.Enabled = on;
    }

    void ShowHead()
    {
        if (Size <= 0 || marks.highlightConfig is not { } looks || Object.Get<MeshView>() is not { } view) return;
        plain ??= (view.Mesh?.Whole, view.Materials, view.Changes);
        view.Mesh = BoltHead.Of(Size / 1000);
        (view.Materials, view.Changes) = ([looks.BoltMaterial, looks.CollarMaterial, looks.CollarMaterial], []);
        Object.GetOrAdd<Outline>().Parts = BoltHead.PartsOfHead;
    }

    /// <summary>In millimeters, as on the wrench; 0 when nobody said.</summary>
    public float Size => Object.Get<Extras>()?.Number("size") ?? 0;

    /// <summary>In meters; 0 when nobody said.</summary>
    public float HeadRadius => BoltHead.Radius * Size / 1000;

    void SitTight()
    {
        // Taken out again while it still turned in.
        if (!isInstalled) return;
        SetScrewedState();
        // Each of a part sounds a little higher than the one before, so that one hears the last one come.
        int tight = 0;
        foreach (ScrewView other in Object.GetUpwards<CarPartWithScrews>()?.Screws ?? [])
            if (other.isInstalled)
                tight++;
        world.asmSounds?.PlayBoltTight(Size, Transform.Position, 1 + tight * HigherEach);
    }
}

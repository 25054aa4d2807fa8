namespace Kestrum;

/// <summary>
/// A part that the player can take off, carry and install. Here it only does what it is told; when it may be installed is
/// up to the <see cref="CarAssembler"/>, and its weight and its flights are those of its <see cref="HeldCarPart"/>.
/// </summary>
public class MainCarPart : CarPart, ICarPart
{
    [Handed] readonly IWithMarks world = null!;
    [Handed] readonly IWithCars cars = null!;

    /// <summary>A cube of this many cubic meters weighs as much as a part can.</summary>
    const float HeaviestVolume = 0.216f;
    const float LeastWeight = 1, GreatestWeight = 100;

    public HeldCarPart heldPart = new();
    public List<Transform> _unrootedObjects = [];
    public MeshPainter? _painter;
    public bool _canPaint;

    /// <summary>What it glows for while nobody looks at it; a hint outlasts the other.</summary>
    HighlightProfile? hint, mark;
    CarPartGhost? madeGhost;
    bool knowsItsPlace;
    Routine? goingHome;

    /// <summary>The see-through copy that shows where it goes. Made when somebody asks: most parts never need one.</summary>
    public CarPartGhost ghost => madeGhost.IsAlive() ? madeGhost : madeGhost = CarPartGhost.BuildFromCarPart(this);

    bool ICarPart.IsInstalled => Flags.IsInstalled;

    /// <summary>How it goes to its place.</summary>
    public PartFit Fit => cars.partFits.For(PlaceID);

    HighlightEffect Effect => field ??= Object.GetOrAdd<HighlightEffect>();
    HighlightConfiguration Highlights => world.highlightConfig;

    /// <summary>The door, lid or flap that it is, or sits on and moves with.</summary>
    public DoorCarPart? Door => Object.GetUpwards<DoorCarPart>(includeInactive: true);

    public virtual bool CanPaint => _canPaint;

    /// <summary>Where two of the same lie side by side: the key of a text that tells this one from the other.</summary>
    [NotAuthored] public string NamedAs { get; set; } = "";

    /// <summary>What it is called in the middle of a sentence.</summary>
    public string Words => NamedAs == "" ? RLM.Translate(nameId) : RLM.TranslateInsert(NamedAs, RLM.Translate(nameId));

    public virtual MultisocketPartData? GetMultisocketData() => null;
    public virtual void SetMultisocketData(MultisocketPartData? data) { }

    /// <summary>The part sits where it belongs the first time; later calls must not take a workbench for its place.</summary>
    public virtual void Init()
    {
        if (!knowsItsPlace) heldPart.InitAndSaveInstalledPosition(this);
        knowsItsPlace = true;
        if (GameConstants.WheelsRootIds.Contains(PlaceID)) (Flags.isWheel, nameId) = (true, PlaceID);
        VisualCenter ??= Transform;
        if (_colliders.Length == 0) _colliders = [.. Object.Components.OfType<Collider>()];
        type = EntityType.CarPart;
        SetLayerOfTree(Object);
        weight = FindWeight() ?? weight;
    }

    /// <summary>For a spare part: it belongs where the other one does.</summary>
    public void InitAsCopy(MainCarPart otherPart)
    {
        Init();
        heldPart.InitAsCopy(this, otherPart.heldPart);
    }

    public void SetInstalledState(bool animate)
    {
        OutlineOff();
        (Flags.IsHeld, Flags.IsAnimatingAssemble, Flags.IsHinted) = (false, false, false);
        Flags.IsInstalled = true;
        HideGhost();
        foreach (Transform other in _unrootedObjects) other.Object.Active = true;
        Object.Active = true;

        StopRoutines();
        heldPart.WaitsAt = 0;
        if (animate && Object.ActiveInTree) goingHome = StartRoutine(heldPart.InstallAnimated(Fit));
        else heldPart.SetInstalledPosAndPhysics();
    }

    /// <summary>Takes it off the car and leaves it where it is; the caller puts it somewhere.</summary>
    public virtual void SetUninstalledState()
    {
        goingHome?.Stop();
        heldPart.WaitsAt = 0;
        Stage.Tweens.Kill(Object);
        (Flags.IsAnimatingAssemble, Flags.IsInstalled) = (false, false);
        Object.SetParent(null);
        heldPart.SetLayer(Layer.CarPart);
        foreach (Transform other in _unrootedObjects) other.Object.Active = false;
    }

    /// <summary>It sits before its place, and only wants another push.</summary>
    public bool WantsPush => heldPart.WaitsAt > 0;

    public virtual void PushHome()
    {
        // Whoever does not wait for it to settle sees it go through.
        if (goingHome is { IsRunning: true }) heldPart.WaitsAt = 0;
        else goingHome = StartRoutine(heldPart.PushHome(Fit));
    }

    /// <summary>At once, however it was on its way there.</summary>
    public void ArriveHome()
    {
        if (goingHome is not { IsRunning: true }) return;
        goingHome.Stop();
        heldPart.SetInstalledPositionFor(Transform);
    }

    /// <summary>It may still be on its way, and somebody wants to see it where it will be.</summary>
    public void AsAtHome(Action look)
    {
        if (goingHome is not { IsRunning: true })
        {
            look();
            return;
        }
        (Vector3 place, Quaternion turn) = (Transform.Position, Transform.Rotation);
        heldPart.SetInstalledPositionFor(Transform);
        look();
        if (goingHome.IsRunning) Transform.SetPose(place, turn);
    }

    /// <summary>Turned on its hinge, if it has one, from shut towards open.</summary>
    public virtual Quaternion Ajar(float share) => Quaternion.Identity;

    public virtual void ResetState() { }
    public virtual void SetColor(Color color) => _painter?.ApplyColor(color);
    public virtual void SetColor(Color color, float smoothness, float metallic) => _painter?.ApplyColorAndProperties(color, smoothness, metallic);

    /// <summary>For whoever wants to know whether it is sound: the player has put his hand on it. As long as nobody does, there is nothing to check.</summary>
    [NotAuthored] public Action? Checked;

    /// <summary>For whatever holds it, such as a machine: somebody takes it away.</summary>
    [NotAuthored] public Action? TakenFromPlace;

    public void PickedUp()
    {
        Flags.IsHeld = true;
        TakenFromPlace?.Invoke();
        TakenFromPlace = null;
    }

    public void Throw(Vector3 throwVelocity)
    {
        Flags.IsHeld = false;
        Object.Active = true;
        heldPart.SetLayer(Layer.CarPart);
        heldPart.Throw(throwVelocity);
    }

    public void PrepareInstalledState()
    {
        heldPart.PrepareForInstall();
        HideGhost();
    }

    /// <summary>After the player moved it: its new place is where it belongs from now on.</summary>
    public void UpdateGhostPosition()
    {
        heldPart.InitAndSaveInstalledPosition(this);
        ghost.UpdatePosition();
    }

    public void WarpTo(Vector3 position, Quaternion rotation) => heldPart.WarpTo(position, rotation);

    public void OutlineOff()
    {
        mark = null;
        Effect.highlighted = false;
    }

    public void Hint() => HintAs(Highlights.Possible);

    /// <summary>It glows through everything before it, as what is taken off next.</summary>
    public bool IsNextToComeOff => Flags.IsHinted && hint == Highlights.Removable;

    /// <summary>It glows like this until <see cref="DisableHinted"/>, but for the moments in which somebody looks at it.</summary>
    public void HintAs(HighlightProfile profile)
    {
        (Flags.IsHinted, hint) = (true, profile);
        Glow(profile);
    }

    public void DisableHinted()
    {
        Flags.IsHinted = false;
        OutlineOff();
    }

    public void ForceOutlineOn() => OutlineAs(Highlights.LookAt);

    /// <summary>It sits where it belongs.</summary>
    public void ForceOutlineFitted() => OutlineAs(Highlights.Possible);

    /// <summary>A hint stays.</summary>
    public void ForceOutlineOff()
    {
        mark = null;
        if (!Flags.IsHinted) OutlineOff();
    }

    public void HoverOn() => Glow(Highlights.LookAt);
    public void HoverOff() => Glow(Flags.IsHinted ? hint : Flags.IsInstalled ? mark : null);

    internal void OutlineAs(HighlightProfile profile) => Glow(mark = profile);

    void Glow(HighlightProfile? profile)
    {
        Effect.ProfileLoad(profile);
        Effect.highlighted = profile != null;
    }

    void HideGhost()
    {
        if (madeGhost.IsAlive()) madeGhost.TurnOff(false);
    }

    /// <summary>By the size of its main mesh; none without one.</summary>
    float? FindWeight()
    {
        if (Object.GetInTree<MeshView>(includeInactive: true)?.Mesh is not { } mesh) return null;
        Vector3 size = mesh.Bounds.Size * Transform.WorldScale;
        return LeastWeight + (GreatestWeight - LeastWeight) * Math.Min(size.X * size.Y * size.Z / HeaviestVolume, 1);
    }

    static void SetLayerOfTree(SceneObject at)
    {
        if (at.Get<ScrewView>() != null) return;
        at.Layer = Layer.CarPart;
        foreach (SceneObject child in at.Children) SetLayerOfTree(child);
    }
}

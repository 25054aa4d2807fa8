namespace Kestrum;

/// <summary>A strobe light in the world. Its two sides flash by turns; the right one is the main one.</summary>
[Needs<PlaceableProp>]
public sealed class StrobeLightView : Fitting
{
    [Handed] readonly IWithSaves world = null!;

    enum StrobePhase { LeftFlash, LeftGap, RightFlash, RightGap }

    const float LampShare = 0.05f, GlowShare = 0.016f, FlareRadius = 0.06f;

    readonly List<(MaterialChange Lens, bool IsRight)> lenses = [];
    readonly Random random = new(7);
    LensFlare? flareLeft, flareRight;
    StrobePhase phase;
    float timer, light;
    Color lit;

    /// <summary>How a new one flashes.</summary>
    public StrobeSettings templateSettings = new();

    /// <summary>What gives the light, by the names of the model.</summary>
    public SceneObject? left, right;

    /// <summary>Turns as long as it is on, once a second.</summary>
    public SceneObject? rotationPoint;

    /// <summary>How wide a beam goes round with that, in degrees; 0 shines to all sides.</summary>
    public float beam;

    /// <summary>Of the light, until the player chooses others.</summary>
    public Color colorLeft = Color.White, colorRight = Color.White;

    [NotAuthored] public StrobeData? data { get; private set; }

    /// <summary>Both sides flash by turns.</summary>
    public bool doubleSided => left != null;

    /// <summary>It rests while the player is busy with another one.</summary>
    [NotAuthored] public bool ignored { get; internal set; }

    /// <summary>What he tries, as long as he has not decided.</summary>
    [NotAuthored] public StrobeSettings? cachedSettings { get; private set; }

    internal StrobeSettings Settings => cachedSettings ?? data?.settings ?? templateSettings;
    Color Right => Settings.hasColorOverrideMain ? Settings.colorMain : colorRight;
    Color Left => Settings.hasColorOverrideOther ? Settings.colorOther : colorLeft;

    public void Init(StrobeData data)
    {
        this.data = data;
        if (lenses.Count == 0) (flareLeft, flareRight) = (AddSide(left, isRight: false), AddSide(right, isRight: true));
        Rest();
    }

    /// <summary>Of the main side, which is the right one, or of the other.</summary>
    public Color GetColor(bool main) => main ? Right : Left;

    internal void BeginPreview()
    {
        cachedSettings = new StrobeSettings();
        cachedSettings.Copy(data?.settings ?? templateSettings);
    }

    internal void EndPreview(bool applyChanges)
    {
        if (applyChanges && cachedSettings != null) data?.settings.Copy(cachedSettings);
        cachedSettings = null;
    }

    /// <summary>Fresh from the box: it flashes as its kind does.</summary>
    public StrobeData InitAsNew(EStrobeType type)
    {
        var made = new StrobeData { type = type, UID = Guid.NewGuid().ToString() };
        made.settings.Copy(templateSettings);
        entityUID = made.UID;
        Init(made);
        return made;
    }

    public override bool IsNew => data is { isNew: true };

    public override void ComeOff(CarView? car)
    {
        car?.Accessories.RemoveStrobeView(this);
        car?.carData?.strobeDataDict.Remove(data?.UID ?? "");
        UnInstall();
    }

    /// <summary>Anywhere on a car.</summary>
    public override bool FitsOn(Entity? seen) => seen is CarBase or MainCarPart { Flags.IsInstalled: true };

    public override Need? NeededFor(CarView car, PlayerState player) =>
        car.State.engineRunning ? new Need("msg_cant_assemble_car_running")
        : car.Assembler!.Strobes.PossibleToInstallMoreStrobeLights() ? null : new Need("msg_max_strobes");

    public override bool Fit(CarView car, PlayerState player)
    {
        MainCarPart? carrier = player.entLookAt as MainCarPart;
        // Cloth holds no light, and one below it would be in its way.
        car.roof?.FoldRoof();
        prop.LetGo();
        Install(null, initPosition: false);
        Stick(carrier?.Object ?? car.visibleRoot, carrier?.ID ?? "", player.LastObjectRaycastHit);
        car.Accessories.AddStrobeView(this);
        return true;
    }

    /// <summary>Onto the car, where it is, or where the socket says.</summary>
    public void Install(AccessorySocket? socket, bool initPosition)
    {
        if (data != null)
        {
            (data.isInstalled, data.isNew) = (true, false);
            Loose.Remove(data);
        }
        if (initPosition && socket != null) Transform.CopyPosRot(socket.Transform);
        prop.SetKinematicTrigger();
    }

    /// <summary>Onto a surface of the car that a ray met. The uid is that of the part, or empty for the body.</summary>
    public void Stick(SceneObject carrier, string carrierId, Hit surface)
    {
        CustomRaycastPosition place = data!.positionData;
        place.Reset();
        place.parentId = carrierId;
        Object.SetParent(carrier);
        CustomRaycastPosition.Write(place, Transform, carrier.Transform, surface);
        place.HasBeenSet = true;
    }

    /// <summary>On the side of another one where it is already, edge to edge and turned alike.</summary>
    public void StickBeside(StrobeLightView other)
    {
        Vector2 room = (SizeOf(this) + SizeOf(other)) / 2;
        Vector3 way = other.Transform.PointToLocal(Transform.Position);
        bool isAside = Vector3.Distance(Transform.Position, other.Transform.Position) > 1 || MathF.Abs(way.X) / room.X >= MathF.Abs(way.Y) / room.Y;
        Vector3 step = isAside ? new Vector3(way.X < 0 ? -room.X : room.X, 0, 0) : new Vector3(0, way.Y < 0 ? -room.Y : room.Y, 0);
        Vector3 place = other.Transform.PointToWorld(step);
        Object.SetParent(other.Object.Parent);
        data!.positionData.Copy(other.data!.positionData);
        data.positionData.pivotPosition = Object.Parent!.Transform.PointToLocal(place) - (Vector3)data.positionData.normal * data.positionData.normalOffset;
        CustomRaycastPosition.Write(data.positionData, Transform);
    }

    static Vector2 SizeOf(StrobeLightView strobe) => strobe.Object.Get<BoxCollider>() is { } box ? new Vector2(box.Size.X, box.Size.Y) : new Vector2(0.1f);

    public void UnInstall()
    {
        Object.SetParent(null);
        if (data == null) return;
        data.isInstalled = false;
        MiscUtils.SafeAdd(Loose, data);
    }

    List<StrobeData> Loose => world.Data.gpd.looseLights;

    internal void Begin() => (phase, timer) = (left == null ? StrobePhase.RightFlash : StrobePhase.LeftFlash, 0);

    internal void Rest()
    {
        light = 0;
        Show(leftGlow: 0, rightGlow: 0);
        timer = float.PositiveInfinity;
    }

    /// <summary>Returns how bright it is at this moment, as a lamp.</summary>
    internal float Flash(float seconds, out Color color)
    {
        timer -= seconds;
        if (rotationPoint != null && float.IsFinite(timer)) rotationPoint.Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, seconds * MathF.Tau);
        if (timer <= 0) Step(Settings);
        color = lit;
        return light;
    }

    void Step(StrobeSettings settings)
    {
        bool flashes = phase is StrobePhase.LeftFlash or StrobePhase.RightFlash, isLeft = phase is StrobePhase.LeftFlash;
        float strength = flashes ? settings.flashIntensity * (1 + settings.intensityJitter * (2 * random.NextSingle() - 1)) : 0;
        (light, lit) = (strength * LampShare, isLeft ? Left : Right);
        Show(isLeft ? strength * GlowShare : 0, phase == StrobePhase.RightFlash ? strength * GlowShare : 0);
        timer = flashes ? settings.flashDuration : settings.gapDuration;
        phase = phase switch
        {
            StrobePhase.LeftFlash => StrobePhase.LeftGap,
            StrobePhase.LeftGap => StrobePhase.RightFlash,
            StrobePhase.RightFlash => StrobePhase.RightGap,
            _ => left == null ? StrobePhase.RightFlash : StrobePhase.LeftFlash,
        };
    }

    void Show(float leftGlow, float rightGlow)
    {
        foreach ((MaterialChange lens, bool isRight) in lenses) (lens.Glow, lens.GlowStrength) = isRight ? (Right, rightGlow) : (Left, leftGlow);
        Shine(flareLeft, Left, leftGlow);
        Shine(flareRight, Right, rightGlow);
    }

    static void Shine(LensFlare? flare, Color color, float glow)
    {
        if (flare != null) (flare.Enabled, flare.Color, flare.Brightness) = (glow > 0, color, MathF.Min(glow / 6, 1));
    }

    LensFlare? AddSide(SceneObject? side, bool isRight)
    {
        if (side?.Get<MeshView>() is not { Mesh: { } mesh } view) return null;
        foreach (MeshSlot slot in mesh.Slots)
            if (slot.Name.StartsWith("lens", StringComparison.Ordinal))
                lenses.Add((view.Change(slot.Name), isRight));
        SceneObject flare = side.AddChild("flare");
        flare.Transform.LocalPosition = mesh.Bounds.Center;
        return flare.Add(new LensFlare { Radius = FlareRadius, Enabled = false });
    }
}

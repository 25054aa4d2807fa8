namespace Kestrum;

/// <summary>
/// Somebody who lives here: stands about, notices the player, and can be talked to at any time. Files beside this one:
/// Talking, Moving (what the body does), Falling, Riding (in the player's car) and Taking (what he is given).
/// </summary>
[Needs<Animator>, Needs<Body>]
public sealed partial class NpcController : HeroEntity, IEveryFrame, IJoinsWorld
{
    const float Forgets = 1.6f, TurnsPerSecond = 4, Facing = 0.9999f, SeesCar = 20;

    static readonly Vector3 eyesOfThePlayer = new(0, 1.65f, 0);

    /// <summary>What he has to say.</summary>
    public NPCConfig config = null!;

    /// <summary>Whoever comes nearer is waved at and looked at. Dancers have no eyes for that until one talks to them.</summary>
    public float greetDistance;

    Quaternion usual;
    bool hasNoticed;

    public NpcState npcState { get; } = new();

    /// <summary>What he turns to while nobody talks to him, such as a loud car.</summary>
    [NotAuthored] public Transform? Watches { get; set; }

    /// <summary>Whoever walks turns by himself.</summary>
    [NotAuthored] public bool IsOnHisWay { get; set; }

    /// <summary>For whoever walks on.</summary>
    [NotAuthored] public bool StepsAside { get; set; }

    /// <summary>The player means what is behind him.</summary>
    [NotAuthored] public bool IsLookedPast { get; set; }

    /// <summary>Then he neither waves nor talks with them.</summary>
    [NotAuthored] public bool HandsFull { get; set; }

    (SceneObject Thing, string Movement)? inHand;

    /// <summary>As the player calls him.</summary>
    public override string ShownName => world.Data.gpd.GetNpcCustomName(entityUID) is { Length: > 0 } given ? given : nameId;

    Animator Moves => field ??= Object.Get<Animator>()!;
    Face? Looks => field ??= Object.Get<Face>();

    public void EveryFrame(float seconds)
    {
        if (world.player is not { } player || npcState.Flags.FellOnGround) return;
        if (world.mainCarView is { } car) WatchOutFor(car);
        Vector3 way = (player.Transform.Position - Transform.Position) with { Y = 0 };
        bool notices = way.LengthSquared() < Squared(greetDistance * (hasNoticed ? Forgets : 1)), faces = notices || state.flags.isTalking;
        Vector3 eyes = player.Transform.Position + eyesOfThePlayer;
        // In a talk the player may look at him past a post, or from his seat.
        if (state.flags.isTalking && Stage.Drawing.Camera is { } camera) (eyes, way) = (camera.Transform.Position, (camera.Transform.Position - Transform.Position) with { Y = 0 });
        if (Looks != null) Looks.LookAt = faces ? eyes : null;
        if (notices && !hasNoticed)
        {
            if (!HandsFull && inHand == null) Moves.Trigger("wave");
            LookAtCar();
        }
        hasNoticed = notices;
        if (IsOnHisWay && !state.flags.isTalking || npcState.Flags.IsInCar) return;

        if (!faces && Watches.IsAlive()) (way, faces) = ((Watches.Position - Transform.Position) with { Y = 0 }, true);
        Quaternion wanted = faces && way != default ? way.LookRotation() : usual;
        if (MathF.Abs(Quaternion.Dot(wanted, Transform.Rotation)) < Facing)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, wanted, 1 - MathF.Exp(-TurnsPerSecond * seconds));
    }

    /// <summary>Once is enough, until it is mended, wherever the player has been meanwhile; inside, that is being done.</summary>
    void LookAtCar()
    {
        if (world.mainCarView is not { State.isInsideGarage: false, carData.wreckSeenBy: { } saw } car || Vector3.DistanceSquared(car.Transform.Position, Transform.Position) > Squared(SeesCar)) return;
        if (car.Quorv.Damage is not { IsWreck: true }) saw.Remove(entityUID);
        else if (!saw.Contains(entityUID) && Remark(EOccasion.Wreck)) saw.Add(entityUID);
    }

    /// <summary>Also before he has woken up.</summary>
    public void Join(GameWorld world)
    {
        if (!world.npcs.Contains(this)) world.npcs.Add(this);
    }

    public override void Check(Complaints complaints)
    {
        base.Check(complaints);
        if (config != null && Object.Get<ITalker>() == null) complaints.Add(nameof(config), "nobody could talk with him; give him a Talker");
    }

    /// <summary>Where he stands now is his place.</summary>
    public void SettleHere() => usual = Transform.Rotation;

    protected override void OnStarted()
    {
        Join(world);
        SettleHere();
        AnimateLooped(usually);
        ChooseDialogue();
    }

    static float Squared(float value) => value * value;
}

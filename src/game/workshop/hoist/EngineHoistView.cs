namespace Kestrum;

/// <summary>A small crane on wheels. Its hook hangs from a chain that goes link by link.</summary>
[Needs<PlaceableProp>]
public sealed class EngineHoistView : Entity, ICarried
{
    const float HoistChainMoveTime = 0.15f;

    /// <summary>Narrower than what stops it on its way: wherever it can be pushed it can stay.</summary>
    const float ShareThatMustBeFree = 0.7f;

    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithWorkshop workshop = null!;

    /// <summary>The hook, the places it can hang at, and the links that show above it.</summary>
    public Transform attachmentPoint = null!;
    public List<Transform> chainPoints = [];
    public List<SceneObject> chain = [];

    /// <summary>Points at the hoist while it stands right.</summary>
    public SceneObject? tutorArrow;
    public SoundID? chainMoving;
    public LayerMask obstructionCheckMask;
    public List<BoxCollider> obstructionColliders = [];

    /// <summary>What is hit by whoever pushes it about, and with which of its parts.</summary>
    public LayerMask bumpMask;
    public List<Box> bumpers = [];

    /// <summary>On its handle.</summary>
    public SteeringWheelHandsTarget? hands;

    readonly Collider[] found = new Collider[8];

    /// <summary>The greater, the lower the hook. The first place is the boom itself.</summary>
    [NotAuthored] public int chainPointIndex { get; private set; } = 1;
    public int chainMinIndex => 1;
    public bool IsHighest => chainPointIndex <= chainMinIndex;
    public bool IsLowest => chainPointIndex >= chainPoints.Count - 1;

    public PlaceableProp prop => Object.Get<PlaceableProp>()!;

    public override float Shyness => 3;

    public override void OnLookedAt() => prop.SetOutline(true);
    public override void OnLookedAway() => prop.SetOutline(false);

    EngineStandSystem? System => workshop.assemblingScene?.standSystem;

    public void TakeUp(PlayerController player)
    {
        if (player.car is not { } car || System is not { } system) return;
        system.PickupHoist(player.holdingPointNoLean, car, player.Hands.SetHoldNothing);
        player.Hands.SetHeldEntityMain(this);
        world.asmSounds?.PlayCarPartDetached();
        if (hands is { } handle) player.animator?.PlayHoldHandle(handle);
    }

    public bool PutDown(PlayerController player) => System?.DropHoist(player.car!) != false;
    public Need? NeededToPutDown(PlayerController player) => player.car is { } car ? System?.NeededToLeaveHoist(car) : null;

    /// <summary>False when the chain ends there.</summary>
    public bool MoveHoistChainToIndex(int newIndex)
    {
        int index = Math.Clamp(newIndex, chainMinIndex, chainPoints.Count - 1);
        if (index == chainPointIndex) return false;
        chainPointIndex = index;
        SoundManager.Inst?.Play(chainMoving, loop: false);
        Stage.Tweens.Kill(attachmentPoint.Object);
        attachmentPoint.MoveLocallyTo(chainPoints[index].LocalPosition, HoistChainMoveTime).OnEnd(UpdateHoistChain);
        return true;
    }

    public float TopHeight => HeightOf(chainMinIndex);

    /// <summary>As near to this height as the links allow.</summary>
    public IEnumerator<Wait> TravelTo(float height)
    {
        while (MoveHoistChainToIndex(chainPointIndex + (HeightOf(chainPointIndex) > height ? 1 : -1)))
        {
            yield return Wait.Seconds(HoistChainMoveTime);
            float now = HeightOf(chainPointIndex), next = HeightOf(chainPointIndex + (now > height ? 1 : -1));
            if (MathF.Abs(next - height) >= MathF.Abs(now - height)) break;
        }
    }

    float HeightOf(int index)
    {
        Transform point = chainPoints[Math.Clamp(index, chainMinIndex, chainPoints.Count - 1)];
        return point.Position.Y;
    }

    public void SetChainPoint(int index)
    {
        Stage.Tweens.Kill(attachmentPoint.Object);
        chainPointIndex = Math.Clamp(index, chainMinIndex, chainPoints.Count - 1);
        attachmentPoint.LocalPosition = chainPoints[chainPointIndex].LocalPosition;
        UpdateHoistChain();
    }

    /// <summary>Something stands where it would.</summary>
    public bool IsInsideOtherObject()
    {
        // In his hands they are turned off, and know no bounds.
        foreach (BoxCollider part in obstructionColliders)
            if (Stage.Physics.OverlapBox(part.Transform.PointToWorld(part.Center), part.Size * ShareThatMustBeFree, part.Transform.Rotation, new HitFilter(obstructionCheckMask, WithTriggers: false, Except: Object), found) > 0) return true;
        return false;
    }

    /// <summary>The shortest way back out of what it was pushed into; none when it stands free, or when that is too far.</summary>
    public Vector3 WayOut(SceneObject carrier)
    {
        const float First = 0.02f, Longest = 0.4f;
        var what = new HitFilter(bumpMask, WithTriggers: false, Except: carrier);
        if (!Bumps(what, Vector3.Zero)) return Vector3.Zero;
        for (float length = First; length < Longest; length *= 2)
            foreach (Vector3 direction in waysOut)
            {
                Vector3 way = Vector3.Transform(direction, carrier.Transform.Rotation);
                if (Bumps(what, way * length)) continue;
                float tooShort = 0, enough = length;
                for (int i = 0; i < 5; i++)
                {
                    float half = (tooShort + enough) / 2;
                    if (Bumps(what, way * half)) tooShort = half;
                    else enough = half;
                }
                return way * enough;
            }
        return Vector3.Zero;
    }

    static readonly Vector3[] waysOut = [-Vector3.UnitZ, new(-0.7f, 0, -0.7f), new(0.7f, 0, -0.7f), -Vector3.UnitX, Vector3.UnitX];

    bool Bumps(HitFilter what, Vector3 aside)
    {
        foreach (Box part in bumpers)
            if (Stage.Physics.OverlapBox(Transform.PointToWorld(part.center) + aside, part.size, Transform.Rotation, what, found) > 0) return true;
        return false;
    }

    protected override void OnCreated() => SetChainPoint(chainMinIndex);

    void UpdateHoistChain()
    {
        for (int i = 0; i < chain.Count; i++) chain[i].Active = i <= chainPointIndex;
    }
}

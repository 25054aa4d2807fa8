/*
 * Keeps the fill of one canister as a fraction in Data, from which its visible level and its
 * weight are worked out. At a tank, SetPositionInTank() parents it to the tank's point and
 * switches on EveryFrame(), which eases angle, glide and stream towards their targets; Tilt()
 * builds the pose from the angle and from the offset that Way() gives. ResetViewState() switches
 * the updates off again. BringHere() and HoldAside() build on what SetPositionInTank() has set, so
 * they come after it.
 */
namespace Kestrum;

/// <summary>A canister with one of the car's liquids. What is in it is saved.</summary>
[Needs<PlaceableProp>]
public sealed partial class LiquidCanister : Entity, IEveryFrame, IJoinsWorld
{
    const float RotationLerpSpeed = 4, PourLerpSpeed = 3.8f, LeastLevel = 0.15f, AboveOpening = 0.14f, Same = 0.0001f;

    /// <summary>As long as the camera glides.</summary>
    const float BroughtSeconds = 0.5f;

    public ECarLiquidType liquidType;

    /// <summary>In liters, and liters a second.</summary>
    public float amountMax = 20, pourSpeed = 3;

    /// <summary>Kilograms, empty and full.</summary>
    public Vector2 weightMinMax = new(5, 25);
    public CanisterCap? cap;
    public LiquidVolume? liquidVolume;

    /// <summary>What runs out of it.</summary>
    public PourStream? streamLiquid;

    /// <summary>The plain look, and the one that shows what is inside.</summary>
    public SceneObject? mainMesh, liquidMesh;
    public float maxLiquidLevel = 0.9f;

    public Transform spout = null!;

    /// <summary>At the tank: where its mouth goes, and where that is on the canister.</summary>
    Vector3 place, mouth;
    float restAngle;

    /// <summary>Away from there: where it is brought from and to, and how much of that way is done.</summary>
    (Vector3 Place, Quaternion Turn) from, aside;
    float brought;

    [NotAuthored] public float currentAngle, targetAngle, pourAnglePercent, pourTargetPercent;
    [NotAuthored] public bool isPouring { get; private set; }
    [NotAuthored] public CarLiquidData? Data { get; private set; }

    public PlaceableProp prop => Object.Get<PlaceableProp>()!;

    public void Join(GameWorld world)
    {
        if (!world.canisters.Contains(this)) world.canisters.Add(this);
    }

    public override void OnLookedAt() => prop.SetOutline(true);
    public override void OnLookedAway() => prop.SetOutline(false);

    public void InitData(CarLiquidData data)
    {
        // The object itself is kept, not a copy, so pouring changes what the caller handed in.
        Data = data;
        UpdateLiquidLevel();
    }

    /// <summary>
    /// With the default top of 0.9, half full gives 0.15 + 0.5 * 0.75 = 0.525. An empty one still
    /// shows 0.15.
    /// </summary>
    public void UpdateLiquidLevel() => liquidVolume?.level = LeastLevel + Math.Clamp(LeftAmount01(), 0, 1) * (maxLiquidLevel - LeastLevel);

    public void PickUp(Transform root)
    {
        cap?.collider?.Enabled = false;
        prop.SetLayer(Layer.Interface);
        prop.PickUpAnimated(root);
        ToggleLiquidMode(true);
        UpdateLiquidLevel();
    }

    /// <summary>
    /// With the defaults, 10 of 20 liters is 0.5 and so 15 kg. The mass does not follow the
    /// pouring; it changes only when this runs.
    /// </summary>
    public void CheckWeight() => prop.rb?.Mass = float.Lerp(weightMinMax.X, weightMinMax.Y, Math.Clamp(LeftAmount01(), 0, 1));

    public void CheckWeightAndPutDown()
    {
        ToggleLiquidMode(false);
        prop.SetLayer(Layer.Default);
        CheckWeight();
        prop.PutDown();
    }

    /// <summary>Drops it there from a meter above.</summary>
    public void WarpTo(Vector3 place)
    {
        prop.LetGo();
        prop.SetKinematic();
        prop.WarpTo(place + Vector3.UnitY);
        prop.SetDynamic();
    }

    public void ShowAndReset()
    {
        ResetViewState();
        Object.Active = true;
        ToggleLiquidMode(false);
        cap?.collider?.Enabled = true;
    }

    public void ResetViewState()
    {
        // EveryFrame() stops here, so currentAngle stays as it was until SetPositionInTank()
        // clears it.
        Enabled = false;
        targetAngle = 0;
        StopPouring();
        cap?.Object.Active = true;
        cap?.ResetState();
    }

    public void ToggleLiquidMode(bool liquid)
    {
        mainMesh?.Active = !liquid;
        liquidMesh?.Active = liquid;
        liquidVolume?.Object.Active = liquid;
        if (liquid) UpdateLiquidLevel();
    }

    public float LeftAmount01() => Data?.amount01 ?? 0;

    /// <summary>
    /// Does not clamp, unlike SetLeftLiters(), where 25 of 20 liters becomes 1. Without Data the
    /// amount is dropped.
    /// </summary>
    public void SetAmount01(float amount)
    {
        Data?.amount01 = amount;
        UpdateLiquidLevel();
    }

    public float GetLeftLiters() => LeftAmount01() * amountMax;
    public void SetLeftLiters(float liters) => SetAmount01(Math.Clamp(liters / amountMax, 0, 1));

    public void SetDataEmpty() => SetData(0);
    public void SetDataFull() => SetData(1);

    /// <summary>Upright above the opening. Once it tilts, its mouth stays just over it.</summary>
    public void SetPositionInTank(CarLiquidTank tank)
    {
        prop.StopAllAnimations();
        Transform point = tank.canisterPoint;
        (Vector3 held, Quaternion turned) = (point.PointToLocal(Transform.Position), Quaternion.Conjugate(point.Rotation) * Transform.Rotation);
        // The pose in the hand was measured above, in the point's space, because this call does
        // not keep the world pose.
        Object.SetParent(point.Object, keepWorldPose: false);
        (mouth, restAngle) = (Transform.PointToLocal(spout.Position), tank.canisterAngleMinMax.X);
        place = point.PointToLocal(tank.opening.Position) + new Vector3(0, AboveOpening, 0);
        currentAngle = targetAngle = 0;
        (aside, brought) = ((Vector3.Zero, Quaternion.Identity), 1);
        // With brought at 1 and aside at nothing, this gives the resting pose. The next line needs
        // it to measure how far away the hand was.
        Tilt();
        from = (held - Transform.LocalPosition, turned);
        streamLiquid?.target = tank.opening;
        Enabled = true;
    }

    /// <summary>From where it was in his hand.</summary>
    public void BringHere() => brought = 0;

    /// <summary>In the world, by its handle; without a place it goes back over the tank.</summary>
    public void HoldAside(Vector3? handle)
    {
        // Read before brought goes back to 0, so that a new order halfway starts from the offset
        // reached so far.
        from = Way();
        // The way to the handle is measured from the current pose, which already contains
        // from.Place, so that is added.
        aside = (handle is { } at ? Object.Parent!.Transform.DirectionToLocal(at - prop.rightHandle!.Position) + from.Place : Vector3.Zero, Quaternion.Identity);
        brought = 0;
    }

    public void StartPouring()
    {
        isPouring = true;
        // The stream starts at nothing and grows only once pourTargetPercent is raised.
        pourAnglePercent = pourTargetPercent = 0;
        streamLiquid?.Show(0);
    }

    public void StopPouring()
    {
        isPouring = false;
        // Equal values keep EveryFrame() from showing the stream again after it is hidden.
        pourAnglePercent = pourTargetPercent = 0;
        streamLiquid?.Hide();
    }

    /// <summary>Only at a tank; see <see cref="SubstatePourLiquid"/>.</summary>
    public void EveryFrame(float seconds)
    {
        // The given time is replaced by the clock's real frame time.
        seconds = Stage.Clock.RealFrameSeconds;
        if (MathF.Abs(targetAngle - currentAngle) > Same || brought < 1)
        {
            // The remainder lies between -180 and 180, so it turns the short way: a difference of
            // 340 counts as -20.
            float way = MathF.IEEERemainder(targetAngle - currentAngle, 360);
            // A frame of 0.05 seconds covers 0.2 of what is left. The cap at 1 keeps a long frame
            // from overshooting.
            currentAngle += way * Math.Min(seconds * RotationLerpSpeed, 1);
            brought = Math.Min(brought + seconds / BroughtSeconds, 1);
            Tilt();
        }
        if (MathF.Abs(pourTargetPercent - pourAnglePercent) <= Same) return;
        pourAnglePercent = float.Lerp(pourAnglePercent, pourTargetPercent, Math.Min(seconds * PourLerpSpeed, 1));
        streamLiquid?.Show(pourAnglePercent);
    }

    /// <summary>
    /// The share upright falls from 1 at angle 0 to 0 at restAngle; with 30, an angle of 15 gives
    /// 0.5. At 1 the canister's own origin is level with place; at 0 its mouth is exactly there,
    /// once Way() adds no offset or turn. A restAngle of 0 would divide by zero, so the mouth is
    /// then held at place from the start.
    /// </summary>
    void Tilt()
    {
        float upright = restAngle == 0 ? 0 : Math.Clamp(1 - currentAngle / restAngle, 0, 1);
        Quaternion tilt = Angles.ToRotation(new Vector3(0, 0, currentAngle));
        (Vector3 away, Quaternion turn) = Way();
        Transform.SetLocalPose(place + new Vector3(0, mouth.Y * upright, 0) - Vector3.Transform(mouth, tilt) + away, turn * tilt);
    }

    (Vector3 Place, Quaternion Turn) Way()
    {
        // At brought 0 this yields from, at 1 aside, with a soft start and end between.
        float share = Ease.InOutSine.At(brought);
        return (Vector3.Lerp(from.Place, aside.Place, share), Quaternion.Slerp(from.Turn, aside.Turn, share));
    }

    protected override void OnCreated() => Enabled = false;

    void SetData(float amount)
    {
        if (Data == null)
        {
            Clog.LogError($"{Object.Name} Canister Data is null");
            return;
        }
        // Emptying clears the mark too, not only filling.
        Data.isOld = false;
        SetAmount01(amount);
    }
}

namespace Kestrum;

/// <summary>One of a car's four tanks, as the player fills it. The level itself is the car's record.</summary>
public sealed class CarLiquidTank : Entity
{
    public ECarLiquidType liquidType;

    /// <summary>In the way of the view while pouring.</summary>
    public List<SceneObject> disabledObjects = [];
    public List<MainCarPart> disabledParts = [];

    public PourCameras? cameras;
    public LiquidVolume? visibleFluid;

    /// <summary>The part that this tank is, if it can come off.</summary>
    public MainCarPart? carPart;

    /// <summary>Around the opening, while somebody looks for it with a canister.</summary>
    public Collider? reach;
    public CanisterCap? cap;
    public DrainageCap? drainCap;
    public Transform canisterPoint = null!;

    /// <summary>The canister's tilt at rest and while pouring, in degrees.</summary>
    public Vector2 canisterAngleMinMax = new(78, 122);

    /// <summary>The filler that a funnel can hang in.</summary>
    public CarFuelSlot? filler;

    /// <summary>The engine drinks from the record, and this follows.</summary>
    [NotAuthored]
    public float amount01
    {
        get => data?.amount01 ?? field;
        private set
        {
            if (data == null) field = value;
            else data.amount01 = value;
        }
    }

    /// <summary>For a few drops nobody fetches a canister.</summary>
    public bool IsFull => amount01 >= 0.98f;

    [NotAuthored] public float capacityLiters { get; private set; } = 1;
    [NotAuthored] public CarLiquidData? data { get; private set; }

    /// <summary>Where the liquid must go.</summary>
    public Transform opening => filler?.connectedEntity is FuelFunnel funnel ? funnel.mouth : Transform;

    /// <summary>Without a record it counts as full.</summary>
    public void InitData(CarLiquidData? saves, float maxLiters)
    {
        (data, capacityLiters) = (saves, maxLiters);
        if (saves == null) amount01 = 1;
        ResetState();
    }

    public void ResetState()
    {
        cameras?.Hide();
        cap?.ResetState();
        if (filler is { connectedEntity: not null }) cap?.Object.Active = false;
        if (data != null) visibleFluid?.level = amount01;
    }

    public void ShowAndReset()
    {
        drainCap?.ShowResetState();
        ResetState();
        Show();
        cap?.collider?.Enabled = true;
    }

    public void Show()
    {
        Object.Active = true;
        foreach (SceneObject hidden in disabledObjects) hidden.Active = false;
        foreach (MainCarPart part in disabledParts)
            if (part.Flags.IsInstalled)
                part.Object.Active = false;
    }

    public void Hide()
    {
        foreach (SceneObject hidden in disabledObjects) hidden.Active = true;
        foreach (MainCarPart part in disabledParts)
            if (part.Flags.IsInstalled)
                part.Object.Active = true;
        cameras?.Hide();
    }

    public float GetCurrentAmountLiters() => amount01 * capacityLiters;
    public float GetSpaceLeft() => Math.Max((1 - amount01) * capacityLiters, 0);

    /// <summary>Returns how full it is now, 0 to 1.</summary>
    public float AddAmountLiters(float liters)
    {
        SetAmount01(amount01 + liters / capacityLiters);
        return amount01;
    }

    public void SetAmount01(float amount)
    {
        amount01 = Math.Clamp(amount, 0, 1);
        visibleFluid?.level = amount01;
    }
}

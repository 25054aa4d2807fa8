namespace Kestrum;

/// <summary>A bottle of nitro with some charges. What is left of it is kept in the car's record.</summary>
public sealed class Quorv_Nos : Component
{
    public const float MinAmountToStart = 0.5f;

    public float torqueMultiplier = 1.5f;

    /// <summary>What is left of the charge that burns, from 0 to 1.</summary>
    [NotAuthored] public float amount = 1;

    /// <summary>Seconds that a full charge lasts.</summary>
    public float durationTime = 3;

    /// <summary>Computer cars fill up by themselves, by so much a second.</summary>
    public float regenerateRate = 1;
    [NotAuthored] public int nitroLevel, nitroMaxCharges;

    /// <summary>With the one that burns.</summary>
    public int nitroCharges;
    public bool isInstalled;

    bool isAI;

    [NotAuthored] public INitroBottle? Data { get; set; }
    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool active, bool racing = false) => (CarController, Enabled) = (car, active);

    public void InitAI(Quorv_CarController car, bool active)
    {
        Init(car, active);
        isAI = true;
    }

    public void ReadFromData()
    {
        if (Data == null) return;
        amount = Data.Amount;
        nitroMaxCharges = nitroCharges = Data.Charges;
    }

    public void TryWriteToData()
    {
        if (Data != null) (Data.Amount, Data.Charges) = (amount, nitroCharges);
    }

    protected override void OnEnabled() => StopBurning();
    protected override void OnDisabled() => StopBurning();

    internal void QuorvUpdate(Quorv_CarController car, float seconds)
    {
        // Whoever waits for the lights with his finger on it still has all of it.
        if (!car.engineRunning || car.Clutch is { Enabled: false } || !isAI && amount <= 0 && nitroCharges <= 0) car.nosInUse = false;
        else if (car.nosInUse) Burn(car, seconds);
        else Rest(car, seconds);
    }

    void Burn(Quorv_CarController car, float seconds)
    {
        amount -= durationTime > 0 ? seconds / durationTime : amount;
        if (!isAI && amount <= 0)
        {
            nitroCharges = Math.Max(nitroCharges - 1, 0);
            amount = nitroCharges > 0 ? 1 : 0;
        }
        TryWriteToData();
        car.nosInUse = amount > 0 && car.nosInput_P >= 0.5f;
        car.Engine?.Multiply(torqueMultiplier);
    }

    void Rest(Quorv_CarController car, float seconds)
    {
        if (isAI) amount = MathF.Min(amount + regenerateRate * seconds, 1);
        bool isReady = isAI ? amount >= MinAmountToStart : isInstalled && amount > 0 && nitroCharges != 0;
        car.nosInUse = isReady && car.nosInput_P >= 0.5f;
    }

    void StopBurning()
    {
        if (CarController != null) CarController.nosInUse = false;
    }
}

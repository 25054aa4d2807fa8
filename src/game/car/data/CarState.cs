namespace Kestrum;

/// <summary>What is true of a car at this moment. Nothing of it is saved; who decides a fact sets it, everybody else reads it.</summary>
public sealed class CarState
{
    /// <summary>Compare it to learn whether anything changed.</summary>
    public ulong FlagsValue;
    public float speed;

    /// <summary>In degrees Celsius.</summary>
    public float engineTemperature = 40;

    /// <summary>How long lights or music have used up the battery now, in seconds.</summary>
    public float drainsFor;

    /// <summary>0 without nitro.</summary>
    public int nitroLevel;

    public bool isInsideGarage { get => Has(1); set => Set(1, value); }
    public bool allSideDoorsClosed { get => Has(2); set => Set(2, value); }

    /// <summary>The engine sits in the car, not on its stand or on the hoist.</summary>
    public bool engineAttached { get => Has(3); set => Set(3, value); }
    public bool trunkDoorOpen { get => Has(4); set => Set(4, value); }

    /// <summary>Open or missing.</summary>
    public bool driverDoorOpen { get => Has(5); set => Set(5, value); }

    /// <summary>Too fast to get out.</summary>
    public bool highSpeedToExit { get => Has(6); set => Set(6, value); }
    public bool canPlayMusic { get => Has(7); set => Set(7, value); }
    public bool engineShown { get => Has(12); set => Set(12, value); }
    public bool engineRunning { get => Has(13); set => Set(13, value); }
    public bool lightsOn { get => Has(14); set => Set(14, value); }
    public bool driftMode { get => Has(15); set => Set(15, value); }
    public bool hasDriverSeat { get => Has(16); set => Set(16, value); }
    public bool isAccelerating { get => Has(17); set => Set(17, value); }
    public bool fuelSlotHighlighted { get => Has(19); set => Set(19, value); }
    public bool blinkerLeftOn { set => Set(20, value); }
    public bool blinkerRightOn { set => Set(21, value); }
    public bool emergencyLightsOn { set => Set(22, value); }
    public bool boosterConnected { get => Has(23); set => Set(23, value); }
    public bool shownMultisockets { get => Has(24); set => Set(24, value); }
    public bool nitroInstalled { get => Has(25); set => Set(25, value); }
    public bool hasProUpgradeableWheels { get => Has(26); set => Set(26, value); }

    /// <summary>A bottle whose level is known.</summary>
    public bool nitroPresent { get => Has(27); set => Set(27, value); }
    public bool roofOpened { get => Has(28); set => Set(28, value); }

    /// <summary>It is complete and may go into the car.</summary>
    public bool engineCanBeAttached { get => Has(29); set => Set(29, value); }

    bool Has(int bit) => (FlagsValue & 1ul << bit) != 0;
    void Set(int bit, bool on) => FlagsValue = on ? FlagsValue | 1ul << bit : FlagsValue & ~(1ul << bit);
}

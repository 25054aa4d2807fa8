namespace Kestrum;

/// <summary>What is true of somebody in town at this moment.</summary>
public struct NpcFlags
{
    public int Value;

    public bool CanTalk { readonly get => Has(1); set => Set(1, value); }

    // What his next talk is about: a quest that runs, one he would give, one he would take back.
    public bool HasActiveQuest { readonly get => Has(2); set => Set(2, value); }
    public bool CanGiveQuest { readonly get => Has(3); set => Set(3, value); }
    public bool CanSubmitQuest { readonly get => Has(4); set => Set(4, value); }

    /// <summary>He serves at the fuel station now.</summary>
    public bool IsGasStationNpc { readonly get => Has(5); set => Set(5, value); }
    public bool IsInCar { readonly get => Has(7); set => Set(7, value); }

    // Decided in the talk, done when it ends.
    public bool StagedToSitInCar { readonly get => Has(8); set => Set(8, value); }
    public bool StagedToExitOutOfCar { readonly get => Has(9); set => Set(9, value); }
    public bool FellOnGround { readonly get => Has(10); set => Set(10, value); }
    public bool IsWorking { readonly get => Has(11); set => Set(11, value); }

    readonly bool Has(int bit) => (Value & 1 << bit) != 0;
    void Set(int bit, bool on) => Value = on ? Value | 1 << bit : Value & ~(1 << bit);
}

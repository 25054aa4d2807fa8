namespace Kestrum;

/// <summary>Which lights of a car are on, in one number that is quick to compare.</summary>
public struct QuorvLightsFlags
{
    public uint Value;

    public bool lowBeamHeadlights { readonly get => Has(1); set => Set(1, value); }
    public bool highBeamHeadlights { readonly get => Has(2); set => Set(2, value); }
    public bool brakeLights { readonly get => Has(3); set => Set(3, value); }
    public bool reverseLights { readonly get => Has(4); set => Set(4, value); }
    public bool indicatorsLeft { readonly get => Has(5); set => Set(5, value); }
    public bool indicatorsRight { readonly get => Has(6); set => Set(6, value); }
    public bool indicatorsAll { readonly get => Has(7); set => Set(7, value); }
    /// <summary>By the driver, not by what he does on the road.</summary>
    public readonly bool IsAnySwitchedOn => lowBeamHeadlights || highBeamHeadlights || indicatorsLeft || indicatorsRight || indicatorsAll;

    public bool tailLightFound { set => Set(8, value); }
    public bool highBeamLightFound { set => Set(9, value); }

    /// <summary>Lamps really light up their surroundings.</summary>
    public bool realtime { readonly get => Has(10); set => Set(10, value); }

    /// <summary>All that the driver can switch on.</summary>
    public void SwitchOff() => lowBeamHeadlights = highBeamHeadlights = indicatorsLeft = indicatorsRight = indicatorsAll = false;

    readonly bool Has(int bit) => (Value & 1u << bit) != 0;

    void Set(int bit, bool on) => Value = on ? Value | 1u << bit : Value & ~(1u << bit);
}

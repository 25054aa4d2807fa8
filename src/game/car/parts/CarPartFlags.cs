namespace Kestrum;

/// <summary>What is true of a part at this moment. Nothing of it is saved.</summary>
public sealed class CarPartFlags
{
    public uint FlagsValue;

    public bool IsInstalled { get => Has(1); set => Set(1, value); }

    /// <summary>It cannot be installed; an order wants it replaced.</summary>
    public bool broken { get => Has(3); set => Set(3, value); }
    public bool paintable { get => Has(4); set => Set(4, value); }
    public bool polishable { get => Has(5); set => Set(5, value); }

    /// <summary>The player may not touch it.</summary>
    public bool locked { get => Has(6); set => Set(6, value); }
    public bool isOpen { get => Has(7); set => Set(7, value); }
    public bool isWheel { get => Has(8); set => Set(8, value); }
    public bool isDoor { get => Has(9); set => Set(9, value); }
    public bool isBalanced { get => Has(10); set => Set(10, value); }
    public bool IsHinted { get => Has(12); set => Set(12, value); }
    public bool IsMusic { get => Has(14); set => Set(14, value); }

    /// <summary>It fits any of the sockets for such parts.</summary>
    public bool IsMultiSocket { get => Has(15); set => Set(15, value); }

    /// <summary>In the hands of the player or of his assistant.</summary>
    public bool IsHeld { get => Has(16); set => Set(16, value); }
    public bool IsAnimatingAssemble { get => Has(17); set => Set(17, value); }

    bool Has(int bit) => (FlagsValue & 1u << bit) != 0;
    void Set(int bit, bool on) => FlagsValue = on ? FlagsValue | 1u << bit : FlagsValue & ~(1u << bit);
}

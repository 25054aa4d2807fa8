/*
 * Packs yes-or-no facts about a person into one integer, one bit each, so that they are copied and
 * compared as a single number. The properties pass their fixed bit number to Has and Set, which do
 * the masking. As this is a struct, a change to a copy does not reach the one it was copied from.
 */
namespace Kestrum;

/// <summary>What is true of a person at this moment.</summary>
public struct HeroFlags
{
    /// <summary>
    /// Zero means that all flags are off. Bits 0, 7 to 11, 25 and 28 to 31 have no property, yet
    /// writing the whole number changes them too.
    /// </summary>
    public int Value;

    public bool IsCrouching { readonly get => Has(1); set => Set(1, value); }
    public bool IsInCar { readonly get => Has(2); set => Set(2, value); }
    public bool CanEnterCar { readonly get => Has(3); set => Set(3, value); }
    public bool CanStartEngine { readonly get => Has(4); set => Set(4, value); }
    public bool IsTrailerNearby { readonly get => Has(5); set => Set(5, value); }
    public bool IsTrailerAttached { readonly get => Has(6); set => Set(6, value); }
    public bool isDriver { readonly get => Has(12); set => Set(12, value); }
    public bool CloseToGarageDoors { readonly get => Has(13); set => Set(13, value); }

    /// <summary>Seen from the seat, not from behind the car.</summary>
    public bool CarFPSMode { readonly get => Has(14); set => Set(14, value); }

    /// <summary>Far enough from the lift to throw snowballs.</summary>
    public bool IsSnowMode { readonly get => Has(15); set => Set(15, value); }
    /// <summary>
    /// Independent of isMoving: setting one does not clear the other.
    /// </summary>
    public bool IsWalking { readonly get => Has(16); set => Set(16, value); }

    /// <summary>He runs.</summary>
    public bool isMoving { readonly get => Has(17); set => Set(17, value); }
    public bool isAnimating { readonly get => Has(18); set => Set(18, value); }
    public bool movementBlocked { readonly get => Has(19); set => Set(19, value); }
    public bool rotationBlocked { readonly get => Has(20); set => Set(20, value); }
    public bool isTryingToMove { readonly get => Has(21); set => Set(21, value); }
    public bool isAnimMoving { readonly get => Has(22); set => Set(22, value); }
    public bool grounded { readonly get => Has(23); set => Set(23, value); }
    public bool overheadUIDirty { readonly get => Has(24); set => Set(24, value); }
    public bool isTalking { readonly get => Has(26); set => Set(26, value); }
    public bool isDancing { readonly get => Has(27); set => Set(27, value); }

    /// <summary>
    /// The shift binds before the mask: with Value 10, bit 3 gives 10 &amp; 8 = 8, so true.
    /// </summary>
    readonly bool Has(int bit) => (Value & 1 << bit) != 0;
    /// <summary>
    /// Leaves the other bits alone: clearing bit 3 of 10 gives 2.
    /// </summary>
    void Set(int bit, bool on) => Value = on ? Value | 1 << bit : Value & ~(1 << bit);
}

namespace Kestrum;

/// <summary>Where it is kept how much nitro is left.</summary>
public interface INitroBottle
{
    /// <summary>Of the charge that burns, 0 to 1.</summary>
    float Amount { get; set; }
    int Charges { get; set; }
}

namespace Kestrum;

/// <summary>A race, as far as everybody notices that one is on.</summary>
public interface IRace
{
    /// <summary>He is through, and reads how it went.</summary>
    bool IsOver { get; }
}

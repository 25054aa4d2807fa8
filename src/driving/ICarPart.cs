namespace Kestrum;

/// <summary>A thing on a car that can come off.</summary>
public interface ICarPart
{
    string PlaceID { get; }

    /// <summary>What lies on the workshop's floor stays there.</summary>
    bool IsInstalled { get; }
}

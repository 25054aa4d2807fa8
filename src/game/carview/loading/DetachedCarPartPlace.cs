namespace Kestrum;

/// <summary>Where a part lies while it is off the car.</summary>
public sealed class DetachedCarPartPlace : Component
{
    /// <summary>The uid of the part.</summary>
    public string id = "";
    public string placeId = "";
}

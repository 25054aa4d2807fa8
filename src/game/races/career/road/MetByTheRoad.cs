namespace Kestrum;

/// <summary>Somebody has left with a host for a race, and comes back to where they met.</summary>
/// <param name="Heading">As his car stood; null when he came on foot.</param>
public sealed record MetByTheRoad(Vector3 Place, Quaternion? Heading, int Level)
{
    /// <summary>Null as long as he has not finished one.</summary>
    public bool? HasWon { get; set; }
}

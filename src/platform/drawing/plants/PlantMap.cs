namespace Kestrum.Platform;

/// <summary>Where plants grow: for each kind its places as x, y, z, the turn in degrees and the size.</summary>
public sealed class PlantMap : Asset
{
    public Dictionary<string, List<float[]>> Plants = [];

    /// <summary>In metres for each kind, by its first word: from where on it shows its simple version, and from where on nothing.</summary>
    public Dictionary<string, float[]> Ranges = [];
}

namespace Kestrum;

/// <summary>The parts that no car comes with: which place each fills, and what it needs there.</summary>
public sealed class KitsMetaDb : Asset
{
    /// <summary>By uid.</summary>
    [Authored("parts")] public Dictionary<string, KitFullData> kitMetaData = [];
}

[Authored]
public sealed class KitFullData
{
    [MainField] public CarDetailStateConfig config = new();
}

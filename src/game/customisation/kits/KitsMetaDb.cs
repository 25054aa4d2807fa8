namespace Kestrum;

/// <summary>The parts that no car comes with: which place each fills, and what it needs there.</summary>
public sealed class KitsMetaDb : Asset
{
    public const string File = "cars/kits/parts";

    [Authored("parts")] List<CarDetailStateConfig> parts = [];

    /// <summary>By uid.</summary>
    public Dictionary<string, CarDetailStateConfig> kitMetaData => field ??= parts.ToDictionary(part => part.ID);
}

namespace Kestrum;

/// <summary>The parts of radios, which fit any car: which place each fills, and what it needs there. Their models are called like them.</summary>
public sealed class KitsMetaDb : Asset
{
    public const string File = "cars/kits/music";

    [Authored("parts")] List<CarDetailStateConfig> parts = [];

    /// <summary>By uid.</summary>
    public Dictionary<string, CarDetailStateConfig> kitMetaData => field ??= Read();

    Dictionary<string, CarDetailStateConfig> Read()
    {
        CarDetailStateConfig.FindChildren(parts);
        return parts.ToDictionary(part => part.ID);
    }
}

namespace Kestrum;

/// <summary>What has another name than in older saves, and what is no more. Whoever renames or removes something writes it down here, so that nobody loses what he has.</summary>
public sealed class OldNames : Asset
{
    public const string File = "cars/old_names";

    /// <summary>Places of each car, by their old name.</summary>
    public Dictionary<ECarID, RenamedPlaces> places = [];

    /// <summary>The part that the car came with takes the place of these, by the uid of the part.</summary>
    public List<string> retiredParts = [];

    /// <summary>On any car.</summary>
    public List<string> retiredPlaces = [];
    public List<string> retiredKits = [];
}

[Authored]
public sealed class RenamedPlaces
{
    [MainField] public Dictionary<string, string> now = [];
}

namespace Kestrum;

/// <summary>How far decorations such as the weather machine are put together, by the uid of each.</summary>
[SavedAs("Kestrum.Gameplay.SimpleAssemble.SimpleAssembleSaves")]
public sealed class SimpleAssembleSaves
{
    public readonly Dictionary<string, SimpleAssembleData> simpleAssembleData = new(1);
}

/// <summary>What is saved of a thing that is decorated, such as the festive tree.</summary>
public sealed class SimpleAssembleData
{
    public readonly Dictionary<string, SimpleAssemblePlaceData> allPlaces = new(32);
    public readonly Dictionary<string, SimpleAssemblePartData> allParts = new(32);

    /// <summary>0 to 1.</summary>
    public float progress;
}

/// <summary>A place on it, and what hangs there.</summary>
public sealed class SimpleAssemblePlaceData
{
    /// <summary>Empty while the place is free.</summary>
    public string? uidInstalled;
    public string? placeId;
}

/// <summary>A decoration, on it or not.</summary>
public sealed class SimpleAssemblePartData
{
    public string? uid, placeId;
    public bool installed;

    /// <summary>It lies somewhere in the world.</summary>
    public bool available;
}

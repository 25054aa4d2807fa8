namespace Kestrum;

/// <summary>What sticks on one car.</summary>
public sealed class CarVinylSave
{
    /// <summary>From an earlier editor; nothing writes it any more.</summary>
    public Dictionary<double, VinylData>? vinyls;
    public readonly Dictionary<string, DecalSave> bodyDecals = new(8);

    /// <summary>By the id of the window.</summary>
    public readonly Dictionary<string, DecalSaveGlass> glassDecals = new(8);
    public readonly Dictionary<string, DecalSaveText> texts = new(1);

    [Newtonsoft.Json.JsonIgnore]
    public bool IsEmpty => bodyDecals.Count == 0 && texts.Count == 0 && vinyls is not { Count: > 0 } && glassDecals.Values.All(static glass => glass.decals.Count == 0);

    public DecalSaveGlass GetOrMakeGlassSave(string id)
    {
        if (glassDecals.TryGetValue(id, out DecalSaveGlass? save)) return save;
        return glassDecals[id] = new DecalSaveGlass();
    }
}

/// <summary>A vinyl with words, as it is saved.</summary>
public sealed class DecalSaveText
{
    public DecalSave? general;

    /// <summary>Of its letters, such as "vinyls/fonts/quay".</summary>
    public string? fontId;
}

/// <summary>One window, with up to three vinyls.</summary>
public sealed class DecalSaveGlass
{
    public readonly List<DecalSave> decals = [];
}

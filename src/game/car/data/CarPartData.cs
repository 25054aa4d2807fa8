using System.Runtime.InteropServices;
using Newtonsoft.Json;

namespace Kestrum;

/// <summary>What is saved of one place of a car: which part sits there, and which of its bolts are tight.</summary>
[Authored]
public sealed class CarPartData
{
    const int MostScrews = 512;

    /// <summary>The part that was chosen for the place; empty when none was.</summary>
    public string? uid;
    public string? placeId;

    /// <summary>It sits in its place; bolts may still be loose.</summary>
    public bool installed;

    /// <summary>The uid of the part that fell off on the road, until it is in its place again.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string? fallen;

    /// <summary>The place has been finished once, and counted for the player's goals.</summary>
    public bool isAssembledFirstTime;
    public List<ScrewState> screwsStates;

    public CarPartData() => screwsStates = [];

    public CarPartData(string? uid, string? placeId, bool installed, List<ScrewState>? screwsStates) =>
        (this.uid, this.placeId, this.installed, this.screwsStates) = (uid, placeId, installed, screwsStates ?? []);

    /// <summary>Installed, with every bolt tight.</summary>
    [JsonIgnore] public bool IsAssembled => installed && !HasAnyUnsetScrews();
    [JsonIgnore] public bool HasScrews => screwsStates.Count > 0;

    /// <summary>On the road it stays where it is, though it may want its other bolts.</summary>
    [JsonIgnore] public bool IsHeld => installed && (!HasScrews || screwsStates.Exists(static screw => screw.installed));

    public bool HasAnyUnsetScrews()
    {
        foreach (ScrewState screw in CollectionsMarshal.AsSpan(screwsStates))
            if (!screw.installed)
                return true;
        return false;
    }

    public void AddCountIfMissing(int count)
    {
        while (screwsStates.Count < count) screwsStates.Add(new ScrewState());
    }

    /// <summary>Loosens all of them.</summary>
    public void RemoveAllScrews()
    {
        foreach (ScrewState screw in screwsStates) screw.installed = false;
    }

    public void SetAllScrewsDown()
    {
        installed = true;
        foreach (ScrewState screw in screwsStates) screw.installed = true;
    }

    /// <summary>Tells whether this changed anything.</summary>
    public bool SetScrewState(int index, bool state)
    {
        AddCountIfMissing(index + 1);
        ScrewState screw = screwsStates[index];
        screw.index = index;
        if (screw.installed == state) return false;
        (screw.installed, screw.firstTime) = (state, true);
        return true;
    }

    /// <summary>Follows the part that is shown there: variants may have more or fewer bolts.</summary>
    public void SetScrewsCount(int screwsLength)
    {
        if (screwsLength == screwsStates.Count) return;
        int count = Math.Clamp(screwsLength, 0, MostScrews);
        if (count < screwsStates.Count) screwsStates.RemoveRange(count, screwsStates.Count - count);
        else AddCountIfMissing(count);
        for (int i = 0; i < screwsStates.Count; i++) screwsStates[i].index = i;
    }
}

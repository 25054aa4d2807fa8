namespace Kestrum;

/// <summary>What is heard while somebody talks in a window of his own: clips by the id of their text. Whose lines nobody has recorded murmurs them.</summary>
public sealed class AudioLocalizationsDB : Asset, IChecked
{
    /// <summary>One after the other, whatever the language.</summary>
    public Dictionary<string, List<SoundClip>> localizedClips = [];

    /// <summary>By the name of who speaks.</summary>
    public Dictionary<string, MurmurVoice> voices = [];

    /// <summary>None when it was never recorded.</summary>
    public IReadOnlyList<SoundClip> GetTranslated(string id) => localizedClips.TryGetValue(id, out List<SoundClip>? clips) ? clips : [];

    void IChecked.Check(Complaints complaints)
    {
        foreach (string id in localizedClips.Keys.Concat(voices.Keys)) RLM.CheckText(complaints, nameof(localizedClips), id);
    }
}

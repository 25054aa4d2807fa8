namespace Kestrum;

/// <summary>A sound of the game: what is heard, how loud it is beside the others, and how far it carries.</summary>
public class SoundID : Asset
{
    public SoundClip clip = null!;

    /// <summary>More of the same kind. One is chosen each time, never the same twice.</summary>
    public SoundClip[] variations = [];
    [Limits(0, 50)] public float volume = 1;

    /// <summary>In metres, for what sounds at a place: within the first it is as loud as it gets, beyond the other silent.</summary>
    [Limits(0, 5000)] public float near = 1.5f, far = 25;

    /// <summary>For endless noises: two of them side by side must not sound like one, twice as loud.</summary>
    public bool beginsAnywhere;

    int last = -1;

    /// <summary>What its volume and its pitch are multiplied with this time.</summary>
    public virtual float NextVolume() => 1;
    public virtual float NextPitch() => 1;

    public SoundClip NextClip()
    {
        if (variations.Length == 0) return clip;
        // Of all but the last one; the one in its place is the last of the list.
        int next = last < 0 ? Random.Shared.Next(variations.Length + 1) : Random.Shared.Next(variations.Length);
        if (last >= 0 && next >= last) next++;
        last = next;
        return next == 0 ? clip : variations[next - 1];
    }
}

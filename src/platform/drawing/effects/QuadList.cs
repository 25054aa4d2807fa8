using System.Numerics;

namespace Kestrum.Platform;

/// <summary>What all effects show in one view, the farthest first. Its arrays grow to the greatest need and are used again.</summary>
sealed class QuadList
{
    const ulong InTheAir = 1ul << 63;

    Quad[] quads = new Quad[512], sorted = new Quad[512];
    Texture?[] pictures = new Texture?[512];
    ulong[] keys = new ulong[512];

    public int Count { get; private set; }
    public ViewAxes View { get; private set; }
    public Frustum Frustum { get; private set; }

    /// <summary>Null when nobody knows what hides what.</summary>
    public Foreground? Foreground { get; private set; }

    /// <summary>In metres, at a distance of one: thinner things would break into dots.</summary>
    public float Pixel { get; private set; }
    public ReadOnlySpan<Quad> Sorted => sorted.AsSpan(0, Count);

    public void Begin(in ViewAxes view, in Matrix4x4 toClip, float pixel, Foreground? foreground = null)
    {
        (Pixel, Foreground) = (pixel, foreground);
        Array.Clear(pictures, 0, Count);
        (Count, View, Frustum) = (0, view, new Frustum(toClip));
    }

    /// <summary>Fill what comes back. Marks on the ground lie below everything else.</summary>
    public ref Quad Add(Vector3 place, Texture? picture = null, bool isOnGround = false)
    {
        if (Count == quads.Length)
        {
            Array.Resize(ref quads, Count * 2);
            Array.Resize(ref sorted, Count * 2);
            Array.Resize(ref pictures, Count * 2);
            Array.Resize(ref keys, Count * 2);
        }
        uint nearness = ~BitConverter.SingleToUInt32Bits(Vector3.DistanceSquared(place, View.Position)) & 0x7fffffff;
        keys[Count] = (isOnGround ? 0 : InTheAir) | (ulong)nearness << 32 | (uint)Count;
        pictures[Count] = picture;
        return ref quads[Count++];
    }

    /// <summary>Makes thin things as wide as a pixel, and clearer instead.</summary>
    public float Widen(ref float width, Vector3 place)
    {
        float least = Vector3.Distance(place, View.Position) * Pixel * 1.4f;
        if (width >= least || width <= 0) return 1;
        float share = width / least;
        width = least;
        return share;
    }

    public void Sort()
    {
        keys.AsSpan(0, Count).Sort();
        for (int i = 0; i < Count; i++) sorted[i] = quads[(uint)keys[i]];
    }

    /// <summary>How many from here on wear the same picture.</summary>
    public int RunFrom(int first, out Texture? picture)
    {
        picture = pictures[(uint)keys[first]];
        int end = first + 1;
        while (end < Count && pictures[(uint)keys[end]] == picture) end++;
        return end - first;
    }
}

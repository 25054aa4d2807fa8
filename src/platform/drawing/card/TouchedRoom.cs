using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>
/// Memory for a large picture that a driver without a card is about to ask for. It blanks the picture at once, and the first touch of
/// so much memory holds up the game for several frames. So it is touched beside the game, and freed just before the driver asks,
/// who gets the same while <see cref="SpareMemory.Share"/> holds.
/// </summary>
sealed unsafe class TouchedRoom
{
    readonly nuint size;
    void* room;

    /// <summary>On the thread that draws: only there does the driver get the same memory.</summary>
    public TouchedRoom(long bytes)
    {
        const long Picture = 1 << 18;
        // Drivers round up what they ask for.
        size = (nuint)(bytes < Picture ? bytes : bytes + bytes / 16);
        using (SpareMemory.ShareForNow()) room = NativeMemory.Alloc(size);
    }

    public void Touch() => NativeMemory.Clear(room, size);

    public GpuTexture GiveTo(Func<GpuTexture> next)
    {
        Free();
        return next();
    }

    public void Free()
    {
        using (SpareMemory.ShareForNow()) NativeMemory.Free(room);
        room = null;
    }
}

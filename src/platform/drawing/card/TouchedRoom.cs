using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>
/// Memory for a large picture that a driver without a card is about to ask for. It blanks the picture at once, and the first touch of
/// so much memory holds up the game for several frames. So it is touched beside the game, and freed just before the driver asks.
/// </summary>
sealed unsafe class TouchedRoom
{
    readonly nuint size;
    void* room;

    /// <summary>On the thread that draws: only there does the driver get the same memory.</summary>
    public TouchedRoom(long bytes)
    {
        // Drivers round up.
        size = (nuint)(bytes + bytes / 16);
        SpareMemory.Share();
        room = NativeMemory.Alloc(size);
        SpareMemory.Separate();
    }

    public void Touch() => NativeMemory.Clear(room, size);

    public GpuTexture GiveTo(Func<GpuTexture> next)
    {
        SpareMemory.Share();
        Free();
        GpuTexture made = next();
        SpareMemory.Separate();
        return made;
    }

    public void Free()
    {
        NativeMemory.Free(room);
        room = null;
    }
}

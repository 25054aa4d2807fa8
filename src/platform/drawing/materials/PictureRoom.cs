using System.Runtime.InteropServices;
using SkiaSharp;

namespace Kestrum.Platform;

/// <summary>
/// Where pictures wait on their way to the card. The first touch of new memory takes longer than to read a picture into it, so the next one
/// gets what the last one has left, in large pages where the system has them.
/// </summary>
static unsafe class PictureRoom
{
    const long Size = 1 << 29;
    const int LeastSize = 1 << 16, Page = 1 << 12;

    // So large that few others would fill what they leave.
    const int LargeSize = 1 << 21;

    static readonly nint start = SpareMemory.Reserve(Size);

    // In their order.
    static readonly List<(long From, long To)> taken = [];

    /// <summary>Anything may be in it.</summary>
    public static SKBitmap Bitmap(SKImageInfo info)
    {
        var bitmap = new SKBitmap();
        bitmap.InstallPixels(info, Take(info.BytesSize64), info.RowBytes, static (pixels, _) => Free(pixels));
        return bitmap;
    }

    public static nint Take(long size)
    {
        if (start == 0 || size < LeastSize) return (nint)NativeMemory.Alloc((nuint)size);
        lock (taken)
        {
            long from = 0;
            int next = 0;
            for (; next < taken.Count && taken[next].From - from < size; next++) from = taken[next].To;
            if (from + size > Size) return (nint)NativeMemory.Alloc((nuint)size);
            taken.Insert(next, (from, from + size + Page - 1 & -Page));
            return start + (nint)from;
        }
    }

    public static void Free(nint room)
    {
        if (start == 0 || room < start || room >= start + Size)
        {
            NativeMemory.Free((void*)room);
            return;
        }
        lock (taken)
        {
            int place = taken.FindIndex(one => one.From == room - start);
            long size = taken[place].To - taken[place].From;
            taken.RemoveAt(place);
            if (taken.Count == 0) SpareMemory.Forget(start, Size);
            else if (size >= LargeSize) SpareMemory.Forget(room, size);
        }
    }
}

using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>
/// A driver without a card asks for memory for all that it is told to draw. Where the camera jumps somewhere else, that can be twice as much as
/// before, and the picture would wait for megabytes that nobody has touched yet. So there is always some beside what the last one took.
/// </summary>
sealed unsafe class SpareRoom
{
    // As the driver asks for them: it gets what lies free between others, and one large piece would stay untouched at the end.
    const int Piece = 65_552, Pieces = 256;

    // The library writes to each piece that it hands out: where that is new memory, all in one frame would take it 5 ms and more.
    const int PiecesAFrame = 64;

    // Now and then a new picture lies down there.
    const int FramesBetween = 60;

    const int Page = 4096;

    readonly nint[] pieces = new nint[Pieces];
    Task? touching;
    nint farthest;
    int held, frames;
    bool isNew;

    /// <summary>Call it while the driver still holds what it draws with, or this would take the same place.</summary>
    public void Keep()
    {
        if (touching is { IsCompleted: false }) return;
        if (touching != null || SpareMemory.IsSeparate)
        {
            Free();
            touching = null;
        }
        // So the first time is while the loading screen fades, and finds most of what is new.
        if (SpareMemory.IsSeparate) (frames, farthest) = (0, 0);
        if (SpareMemory.IsSeparate || held == 0 && frames++ % FramesBetween > 0) return;
        for (int added = 0; added < PiecesAFrame && held < Pieces; held++)
        {
            pieces[held] = (nint)NativeMemory.Alloc(Piece);
            if (pieces[held] <= farthest) continue;
            isNew = true;
            added++;
        }
        if (held < Pieces) return;
        // Where all of it is still there, the next picture must not find it taken.
        if (isNew) touching = Task.Run(Touch);
        else Free();
    }

    void Free()
    {
        for (; held > 0; held--)
        {
            farthest = Math.Max(farthest, pieces[held - 1]);
            NativeMemory.Free((void*)pieces[held - 1]);
        }
        isNew = false;
    }

    void Touch()
    {
        foreach (nint piece in pieces)
            for (int at = 0; at < Piece; at += Page) *(byte*)(piece + at) = 0;
    }
}

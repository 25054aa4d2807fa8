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

    // Now and then a new picture lies down there.
    const int FramesBetween = 60;

    const int Page = 4096;

    readonly nint[] pieces = new nint[Pieces];
    Task? touching;
    int frames;

    /// <summary>Call it while the driver still holds what it draws with, or this would take the same place.</summary>
    public void Keep()
    {
        if (touching is { IsCompleted: true })
        {
            foreach (nint piece in pieces) NativeMemory.Free((void*)piece);
            touching = null;
        }
        if (touching != null || SpareMemory.IsSeparate || frames++ % FramesBetween > 0) return;
        for (int i = 0; i < Pieces; i++) pieces[i] = (nint)NativeMemory.Alloc(Piece);
        touching = Task.Run(Touch);
    }

    void Touch()
    {
        foreach (nint piece in pieces)
            for (int at = 0; at < Piece; at += Page) *(byte*)(piece + at) = 0;
    }
}

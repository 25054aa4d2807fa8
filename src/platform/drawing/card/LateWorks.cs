using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// A driver without a card works at up to 64 pictures at once. Each of these works keeps what it has looked at until the next one takes its
/// place, which is always the first that is free: the others would keep the last place in memory, 100 MB of it. So a long one makes many short
/// ones wait, and these need all places.
/// </summary>
sealed class LateWorks(Gpu gpu)
{
    // On a busy machine the long one may be done too soon.
    const int Rounds = 2, Steps = 24, MoreThanAtOnce = 70;

    // In bytes of pictures that are gone. While a place is read, only a whole one is worth the time.
    const long Little = 8_000_000, WholePlace = 30_000_000;

    long freed;
    int rounds;

    /// <summary>Something that is gone is still kept.</summary>
    public bool AreDue(bool isClearingUp) => gpu.IsSoftware && (rounds > 0 || gpu.FreedBytes - freed > (isClearingUp ? Little : WholePlace));

    /// <param name="spare">Will be drawn anew before anybody sees it.</param>
    public void End(Target spare, bool isClearingUp)
    {
        if (!AreDue(isClearingUp) || !gpu.Waste.IsEmpty) return;
        if (rounds == 0) (rounds, freed) = (Rounds, gpu.FreedBytes);
        rounds--;
        GL gl = gpu.Gl;
        spare.Begin();
        gl.Enable(EnableCap.ScissorTest);
        // To clear all of it would take no time.
        gl.Scissor(0, 0, (uint)spare.Width, (uint)spare.Height - 1);
        for (int step = 0; step < Steps; step++) gl.Clear(ClearBufferMask.ColorBufferBit);
        gpu.EndWork();
        gl.Scissor(0, 0, 1, 1);
        for (int work = 0; work < MoreThanAtOnce; work++)
        {
            gl.Clear(ClearBufferMask.ColorBufferBit);
            gpu.EndWork();
        }
        gl.Disable(EnableCap.ScissorTest);
    }
}

using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// A driver without a card marks each work that is done, and may give back the memory of the mark while the thread that did the work
/// has yet to unlock it. That damages whatever lies there next, and the game crashes later, somewhere else. So marks are kept here
/// until nobody writes to them any more.
/// </summary>
sealed class WorkMarks(GL gl)
{
    // More than the driver works at, or the game would wait for it.
    const int Kept = 128;

    readonly nint[] marks = new nint[Kept];
    int last;

    public void EndWork()
    {
        last = (last + 1) % Kept;
        if (marks[last] != 0)
        {
            // To ask whether it is done would not help: only who waits takes the lock.
            gl.WaitSync(marks[last], SyncBehaviorFlags.None, ulong.MaxValue);
            gl.DeleteSync(marks[last]);
        }
        marks[last] = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
    }
}

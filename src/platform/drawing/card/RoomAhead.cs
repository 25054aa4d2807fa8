namespace Kestrum.Platform;

/// <summary>Memory for one large picture after the other, each touched beside the game before the driver asks for it. A card brings its own.</summary>
sealed class RoomAhead(Gpu gpu)
{
    (TouchedRoom Room, Task Touching)? next;

    /// <summary>Ask again in the next frame until it is; then the driver must ask at once.</summary>
    public bool IsReady(long bytes)
    {
        const long Large = 3_000_000;
        if (!gpu.IsSoftware || bytes < Large) return true;
        if (next == null)
        {
            var room = new TouchedRoom(bytes);
            // Not behind all that is being read, which waits for this.
            next = (room, Task.Factory.StartNew(room.Touch, TaskCreationOptions.LongRunning));
        }
        if (!next.Value.Touching.IsCompleted) return false;
        Free();
        return true;
    }

    public void Free()
    {
        next?.Touching.Wait();
        next?.Room.Free();
        next = null;
    }
}

namespace Kestrum;

/// <summary>Two fingers that go apart or come together.</summary>
sealed class Pinch
{
    int distanceAtStart;
    bool isRunning;

    public static int FingersDown(Pointers pointers) => Find(pointers, out _, out _);

    public void End() => isRunning = false;

    /// <summary>False as long as it is no pinch, and when it has only just begun.</summary>
    public bool Follow(Pointers pointers, out float spread)
    {
        spread = 0;
        if (Find(pointers, out Vector2 first, out Vector2 second) != 2) return false;
        int distance = (int)Vector2.Distance(first, second);
        if (!isRunning)
        {
            (isRunning, distanceAtStart) = (true, distance);
            return false;
        }
        spread = distance - distanceAtStart;
        return true;
    }

    /// <summary>How far the first two are apart; 0 for any other number of fingers.</summary>
    public static float Distance(Pointers pointers) => Find(pointers, out Vector2 first, out Vector2 second) == 2 ? Vector2.Distance(first, second) : 0;

    static int Find(Pointers pointers, out Vector2 first, out Vector2 second)
    {
        (first, second) = (Vector2.Zero, Vector2.Zero);
        int count = 0;
        for (int i = 0; i < pointers.All.Count; i++)
        {
            Pointer pointer = pointers.All[i];
            if (!pointer.IsFinger || !pointer.IsDown) continue;
            if (count == 0) first = pointer.Position;
            if (count == 1) second = pointer.Position;
            count++;
        }
        return count;
    }
}

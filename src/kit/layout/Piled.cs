namespace Kestrum;

/// <summary>Hangs on the upper or lower border of the screen, where something else may hang too: the one farther in makes room.</summary>
public sealed class Piled : CanvasComponent
{
    /// <summary>In pixels.</summary>
    const float Least = 0.5f;

    /// <summary>An instrument or a button that must be where one looks for it.</summary>
    [MainField] public bool stays;

    /// <summary>In pixels of the screen: where it would be alone, and how far it has moved in.</summary>
    Area alone;
    float moved;

    internal bool IsBelow { get; private set; }

    /// <summary>From its border, alone; none for what stays.</summary>
    internal float Distance { get; private set; }

    internal Area Taken => new(alone.Min + new Vector2(0, moved), alone.Max + new Vector2(0, moved));

    /// <summary>False when there is nothing to see of it.</summary>
    internal bool Measure(float screenHeight)
    {
        if (!IsRunning || Rect.Canvas is not { } canvas) return false;
        Vector2 shift = Rect.Shift * canvas.Scale;
        Area now = Rect.OnScreen;
        (alone, moved) = (new Area(now.Min - shift, now.Max - shift), 0);
        IsBelow = alone.Min.Y + alone.Max.Y < screenHeight;
        Distance = stays ? 0 : IsBelow ? alone.Min.Y : screenHeight - alone.Max.Y;
        return now.Size is { X: > 0, Y: > 0 };
    }

    /// <summary>True when it had to move.</summary>
    internal bool MakeRoomFor(Area other, float gap)
    {
        Area own = Taken;
        gap *= Rect.Canvas!.Scale;
        if (stays || own.Min.X >= other.Max.X + gap - Least || own.Max.X <= other.Min.X - gap + Least || own.Min.Y >= other.Max.Y + gap - Least || own.Max.Y <= other.Min.Y - gap + Least) return false;
        moved += IsBelow ? other.Max.Y + gap - own.Min.Y : other.Min.Y - gap - own.Max.Y;
        return true;
    }

    internal void Move()
    {
        if (!stays) Rect.Shift = new Vector2(0, moved / Rect.Canvas!.Scale);
    }
}

namespace Kestrum;

/// <summary>Hangs on the upper or lower border of the screen, where something else may hang too: the one farther in makes room, a little aside or else further in.</summary>
public sealed class Piled : CanvasComponent
{
    /// <summary>In pixels.</summary>
    const float Least = 0.5f;

    /// <summary>In pixels of the canvas: farther from its place nobody looks for it.</summary>
    const float Aside = 160;

    /// <summary>An instrument or a button that must be where one looks for it.</summary>
    [MainField] public bool stays;

    /// <summary>In pixels of the screen: where it would be alone, and how far it has moved in.</summary>
    Area alone;
    Vector2 moved;

    internal bool IsBelow { get; private set; }

    /// <summary>From its border, alone; none for what stays.</summary>
    internal float Distance { get; private set; }

    internal Area Taken => new(alone.Min + moved, alone.Max + moved);

    /// <summary>False when there is nothing to see of it.</summary>
    internal bool Measure(float screenHeight)
    {
        if (!IsRunning || Rect.Canvas is not { } canvas) return false;
        Vector2 shift = Rect.SeenShift * canvas.Scale;
        Area now = Rect.OnScreen;
        (alone, moved) = (new Area(now.Min - shift, now.Max - shift), Vector2.Zero);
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
        float inwards = IsBelow ? other.Max.Y + gap - own.Min.Y : other.Min.Y - gap - own.Max.Y;
        float left = other.Min.X - gap - own.Max.X, right = other.Max.X + gap - own.Min.X, aside = -left < right ? left : right;
        // Never to and fro between two of them.
        if (MathF.Abs(aside) < MathF.Abs(inwards) && aside * moved.X >= 0 && MathF.Abs(moved.X + aside) < Aside * Rect.Canvas.Scale) moved.X += aside;
        else moved.Y += inwards;
        return true;
    }

    internal void Move()
    {
        if (!stays) Rect.SeenShift = moved / Rect.Canvas!.Scale;
    }
}

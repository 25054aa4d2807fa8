namespace Kestrum;

/// <summary>The roll-up door of a workshop.</summary>
public sealed class GarageDoorView : Component
{
    Routine? _moving;

    /// <summary>How high it hangs when it is closed, and when it is open.</summary>
    public Vector2 yLowHigh = new(0, 2.85f);

    /// <summary>Seconds for the whole way.</summary>
    public float moveTime = 3;
    public Transform movable = null!;

    /// <summary>Whoever stands near this point can work the door.</summary>
    public Transform approachPoint = null!;
    public SceneObject? cover;

    /// <summary>While it moves, and as it meets the floor or its drum.</summary>
    public SoundSource? motor;
    public SoundID? stop;

    /// <summary>It stays closed, whatever anybody wants.</summary>
    [NotAuthored] public bool isBlocked { get; private set; }

    /// <summary>Open, or on its way there.</summary>
    public bool State { get; private set; }

    public void Open() => Move(true);
    public void Close() => Move(false);
    public void SetOpen() => Set(yLowHigh.Y);
    public void SetClosed() => Set(yLowHigh.X);
    public void StopMoving()
    {
        _moving?.Stop();
        motor?.Stop();
    }

    public void EnableCover() => cover?.Active = true;

    public void SetBlocked()
    {
        Close();
        isBlocked = true;
    }

    void Move(bool open)
    {
        if (isBlocked) return;
        State = open;
        StopMoving();
        _moving = StartRoutine(Moving(open ? yLowHigh.Y : yLowHigh.X));
    }

    void Set(float height)
    {
        if (!isBlocked) movable.LocalPosition = movable.LocalPosition with { Y = height };
    }

    IEnumerator<Wait> Moving(float end)
    {
        float start = movable.LocalPosition.Y, duration = moveTime * Math.Min(MathF.Abs(end - start) / (yLowHigh.Y - yLowHigh.X), 1);
        if (duration <= 0) yield break;
        motor?.Play();
        for (float elapsed = 0; elapsed < duration; elapsed += Stage.Clock.FrameSeconds)
        {
            Set(float.Lerp(start, end, elapsed / duration));
            yield return Wait.Frame;
        }
        Set(end);
        motor?.Stop();
        SoundManager.Inst?.PlayAt(stop, movable.Position);
    }
}

namespace Kestrum;

/// <summary>Plates that close over the screen while a scene changes, like the workshop's door.</summary>
public sealed class LoadingCurtain : Component
{
    [Authored] float openTime = 0.36f;
    [Authored] float closeTime = 0.36f;
    [Authored] List<Curtain> curtains = [];

    static LoadingCurtain? instance;

    Routine? moving;

    /// <summary>Makes it the one that everybody reaches.</summary>
    public void Init() => instance = this;

    public static void Open(Action? onEnd) => instance?.OpenCurtains(onEnd);
    public static void Close(Action? onEnd) => instance?.CloseCurtains(onEnd);
    public static void OpenNow() => instance?.OpenCurtainsNow();
    public static void CloseNow() => instance?.CloseCurtainsNow();

    public void OpenCurtains(Action? onEnd)
    {
        if (Object.ActiveInTree) Move(openTime, Ease.InCubic, isClosing: false, onEnd);
    }

    public void CloseCurtains(Action? onEnd)
    {
        Object.Active = true;
        Move(closeTime, Ease.OutBounce, isClosing: true, onEnd);
    }

    public void OpenCurtainsNow() => Put(0);
    public void CloseCurtainsNow() => Put(1);
    public void Stop() => moving?.Stop();

    void Move(float seconds, Ease ease, bool isClosing, Action? onEnd)
    {
        Stop();
        moving = StartRoutine(AnimationCoroutines.Over(Stage.Clock, seconds, share => Put(isClosing ? ease.At(share) : 1 - ease.At(share)), onEnd, isRealTime: true));
    }

    void Put(float closed)
    {
        foreach (Curtain curtain in curtains)
        {
            curtain.movable.Object.Active = closed > 0;
            // Measured in its own size, so that it is out of sight on every screen.
            curtain.movable.Shift = curtain.opensTowards * curtain.movable.Area.Size * (1 - closed);
        }
    }
}

[Authored]
public sealed class Curtain
{
    public Rect movable = null!;
    public Vector2 opensTowards = new(0, 1);
}

namespace Kestrum;

/// <summary>Slides several panels on or off the screen together.</summary>
public sealed class SlideAnimator : Component
{
    /// <summary>Without a list, all slide elements below it.</summary>
    [Authored] List<SlideElement>? elements;

    /// <summary>When to call back. Without it, when the slowest panel has arrived.</summary>
    [Authored] float? callbackSlideInTime;
    [Authored] float? callbackSlideOutTime;

    public void SlideIn(Action? callback)
    {
        Object.Active = true;
        float slowest = 0;
        foreach (SlideElement element in Elements()) slowest = Math.Max(slowest, element.SecondsIn);
        StartRoutine(DelayedCallback(callbackSlideInTime ?? slowest, callback));
        foreach (SlideElement element in Elements()) element.GoIn();
    }

    /// <summary>Call it only while it is active.</summary>
    public void SlideOut(Action? callback)
    {
        float slowest = 0;
        foreach (SlideElement element in Elements()) slowest = Math.Max(slowest, element.SecondsOut);
        StartRoutine(DelayedCallback(callbackSlideOutTime ?? slowest, callback));
        foreach (SlideElement element in Elements()) element.GoOut();
    }

    public static IEnumerator<Wait> DelayedCallback(float delay, Action? callback)
    {
        yield return Wait.Seconds(delay);
        callback?.Invoke();
    }

    List<SlideElement> Elements()
    {
        if (elements != null) return elements;
        elements = [];
        Object.GetInTree(elements, includeInactive: true);
        return elements;
    }
}

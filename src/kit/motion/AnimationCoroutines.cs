namespace Kestrum;

/// <summary>The small steps that screens are animated with. Start one on a component and keep its handle: a second one on the same thing does not stop the first.</summary>
public static class AnimationCoroutines
{
    const float OutwardShare = 0.78f, BlinkSpeedAtFirst = 0.9f, BlinkSpeedGained = 1.2f;

    /// <summary>Shows every share from 0 to exactly 1. A speed curve tells how fast the time runs on the way.</summary>
    public static IEnumerator<Wait> Over(Clock clock, float seconds, Action<float> show, Action? onEnd = null, bool isRealTime = false, Curve? speed = null)
    {
        for (float elapsed = 0; elapsed < seconds;)
        {
            float share = elapsed / seconds;
            show(share);
            yield return Wait.Frame;
            elapsed += (isRealTime ? clock.RealFrameSeconds : clock.FrameSeconds) * (speed?.Evaluate(share) ?? 1);
        }
        show(1);
        onEnd?.Invoke();
    }

    public static IEnumerator<Wait> Fading(Graphic image, Vector2 alphaFromTo, float time, Action? onEnd = null) =>
        Over(image.Stage.Clock, time, share => MiscUtils.SetAlpha(image, float.Lerp(alphaFromTo.X, alphaFromTo.Y, share)), onEnd);

    /// <summary>Blinks faster and faster. The first value is that of rest, the second that of the peak.</summary>
    public static IEnumerator<Wait> BlinkImage(Graphic image, Vector2 alphaMinMax, Vector2 timeToBack, int blinksCount)
    {
        float speed = BlinkSpeedAtFirst;
        for (int blink = 0; blink < blinksCount; blink++)
        {
            yield return Wait.For(Go(alphaMinMax.X, alphaMinMax.Y, timeToBack.X));
            yield return Wait.Frame;
            yield return Wait.For(Go(alphaMinMax.Y, alphaMinMax.X, timeToBack.Y));
        }

        IEnumerator<Wait> Go(float from, float to, float time)
        {
            for (float elapsed = 0; elapsed <= time;)
            {
                MiscUtils.SetAlpha(image, float.Lerp(from, to, elapsed / time));
                yield return Wait.Frame;
                float seconds = image.Stage.Clock.FrameSeconds;
                elapsed += seconds * speed;
                speed += BlinkSpeedGained * seconds;
            }
            MiscUtils.SetAlpha(image, to);
        }
    }

    public static IEnumerator<Wait> SlidingRect(Rect rect, Vector2 from, Vector2 to, float timeTotal, Action? callback = null, Ease ease = Ease.Linear) =>
        Slide(rect, from, to, timeTotal, callback, ease, isRealTime: false);

    public static IEnumerator<Wait> SlidingRectUnscaledTime(Rect rect, Vector2 from, Vector2 to, float timeTotal, Action? callback = null, Ease ease = Ease.Linear) =>
        Slide(rect, from, to, timeTotal, callback, ease, isRealTime: true);

    /// <summary>Goes beyond its end by so many percent of the way, and back.</summary>
    public static IEnumerator<Wait> SlidingRectWithOvershoot(Rect rect, Vector2 from, Vector2 to, float timeTotal, Action? callback, float overShoot) =>
        SlideBeyond(rect, from, to, timeTotal, callback, overShoot, isRealTime: false);

    public static IEnumerator<Wait> SlidingRectWithOvershootUnscaledTime(Rect rect, Vector2 from, Vector2 to, float timeTotal, Action? callback, float overShoot) =>
        SlideBeyond(rect, from, to, timeTotal, callback, overShoot, isRealTime: true);

    static IEnumerator<Wait> Slide(Rect rect, Vector2 from, Vector2 to, float time, Action? callback, Ease ease, bool isRealTime) =>
        Over(rect.Stage.Clock, time, share => rect.Place = share >= 1 ? to : from + (to - from) * ease.At(share), callback, isRealTime);

    static IEnumerator<Wait> SlideBeyond(Rect rect, Vector2 from, Vector2 to, float time, Action? callback, float overShoot, bool isRealTime)
    {
        Vector2 peak = from + (to - from) * (1 + overShoot / 100);
        yield return Wait.For(Slide(rect, from, peak, time * OutwardShare, null, Ease.Linear, isRealTime));
        yield return Wait.For(Slide(rect, peak, to, time * (1 - OutwardShare), callback, Ease.Linear, isRealTime));
    }
}

namespace Kestrum;

/// <summary>A component that does things a little later.</summary>
public abstract class ExtendedComponent : Component
{
    protected Routine? delayedAction;

    /// <summary>In game time.</summary>
    public Routine Delay(Action callback, float time) => StartRoutine(Later(callback, Wait.Seconds(time)));

    public Routine DelayRealtime(Action callback, float time) => StartRoutine(Later(callback, Wait.RealSeconds(time)));

    /// <summary>For events, which take no answer.</summary>
    public void DelayNoReturn(Action callback, float time) => Delay(callback, time);

    public void StopDelayedAction() => delayedAction?.Stop();

    static IEnumerator<Wait> Later(Action callback, Wait wait)
    {
        yield return wait;
        callback();
    }
}

/*
 * Compares the end with the local clock once a frame, passes the rest to the view and raises
 * OnTimerEnd when less than a second is left. BeginTiming replaces a running countdown.
 */
namespace Kestrum;

/// <summary>Waits for a moment on the player's clock and shows how long that still takes.</summary>
public sealed class DateTimeTimer : Component
{
    /// <summary>
    /// Shared by IsDone and the countdown: an end 0.9 seconds away counts as reached.
    /// </summary>
    static readonly TimeSpan closeEnough = TimeSpan.FromSeconds(1);

    Routine? working;

    public event Action? OnTimerEnd;

    [NotAuthored] public DateTimeData EndTime { get; private set; } = new();
    public bool UseTimerView = true;
    [NotAuthored] public IDateTimeTimerView? TimerView;

    /// <summary>False when the moment has passed already.</summary>
    public bool BeginTiming(DateTimeData endTime)
    {
        // Comes before the check, so a refused start also ends the former countdown, without
        // raising OnTimerEnd.
        working?.Stop();
        if (IsDone(endTime))
        {
            Clog.Log("[DateTimeTimer] End time already passed");
            return false;
        }

        EndTime = endTime;
        if (UseTimerView) TimerView ??= Object.Get<IDateTimeTimerView>();
        working = StartRoutine(CountDown(endTime.GetDateTime()));
        return true;
    }

    public bool IsDone(DateTimeData endTime) => endTime.GetDateTime() - Stage.Clock.LocalTime < closeEnough;
    public void StopTiming() => working?.Stop();
    public void ClearEventListeners() => OnTimerEnd = null;

    IEnumerator<Wait> CountDown(DateTime end)
    {
        TimeSpan remaining;
        do
        {
            // Waiting first keeps the event from being raised inside BeginTiming.
            yield return Wait.Frame;
            // Read anew from the clock and not summed up, so it can be negative after a jump.
            remaining = end - Stage.Clock.LocalTime;
            if (UseTimerView) TimerView?.SetTime(remaining);
        }
        while (remaining >= closeEnough);
        OnTimerEnd?.Invoke();
    }
}

/*
 * Prints minutes and seconds on a label, and touches the label only when the shown second changes.
 */
namespace Kestrum;

public interface IDateTimeTimerView
{
    void SetTime(TimeSpan time);
}

/// <summary>Minutes and seconds that are left.</summary>
public sealed class UIDateTimeTimerView : Component, IDateTimeTimerView
{
    [Authored] Label text = null!;

    /// <summary>
    /// No time from zero up gives -1, so the first call writes even 00:00.
    /// </summary>
    int shownSeconds = -1;

    public void SetTime(TimeSpan time)
    {
        int seconds = time.Minutes * 60 + time.Seconds;
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        text.Text = $"{time.Minutes:00}:{time.Seconds:00}";
    }
}

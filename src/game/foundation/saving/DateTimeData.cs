/*
 * Keeps a local time as plain numbers, down to the millisecond, and tells whether a span has
 * passed since.
 */
namespace Kestrum;

/// <summary>A local date and time inside a save.</summary>
public sealed class DateTimeData
{
    public int year, month, day, hour, minute, second, milliSecond;

    /// <summary>Unset.</summary>
    public DateTimeData() { }

    public DateTimeData(DateTime time) =>
        (year, month, day, hour, minute, second, milliSecond) = (time.Year, time.Month, time.Day, time.Hour, time.Minute, time.Second, time.Millisecond);

    public DateTimeData(DateTimeData other) =>
        (year, month, day, hour, minute, second, milliSecond) = (other.year, other.month, other.day, other.hour, other.minute, other.second, other.milliSecond);

    public static DateTimeData FromNow() => new(Stage.Current.Clock.LocalTime);

    /// <summary>Whether it was never set.</summary>
    public bool IsNull() => year == 0 && month == 0 && day == 0 && hour == 0;

    /// <summary>
    /// Throws while unset, as year, month and day 0 make no date.
    /// </summary>
    public DateTime GetDateTime() => new(year, month, day, hour, minute, second, milliSecond, DateTimeKind.Local);

    /// <summary>
    /// Unset counts as passed, and is asked first because GetDateTime would throw. With a span of
    /// an hour, 10:00 has passed at 11:00 exactly.
    /// </summary>
    public bool CheckIfTimePassed(TimeSpan span) => IsNull() || Stage.Current.Clock.LocalTime - GetDateTime() >= span;
}

namespace Kestrum;

/// <summary>A moment on the player's own clock, as saves write it. A new one is unset.</summary>
public sealed class DateTimeData
{
    public int year, month, day, hour, minute, second, milliSecond;

    public DateTimeData() { }

    public DateTimeData(DateTime dt) =>
        (year, month, day, hour, minute, second, milliSecond) = (dt.Year, dt.Month, dt.Day, dt.Hour, dt.Minute, dt.Second, dt.Millisecond);

    public DateTimeData(DateTimeData other) =>
        (year, month, day, hour, minute, second, milliSecond) = (other.year, other.month, other.day, other.hour, other.minute, other.second, other.milliSecond);

    public static DateTimeData FromNow() => new(Stage.Current.Clock.LocalTime);

    public bool IsNull() => year == 0 && month == 0 && day == 0 && hour == 0;

    /// <summary>Only for one that is set.</summary>
    public DateTime GetDateTime() => new(year, month, day, hour, minute, second, milliSecond, DateTimeKind.Local);

    /// <summary>Whether it is at least so long ago; an unset one always is.</summary>
    public bool CheckIfTimePassed(TimeSpan timeSpan) => IsNull() || Stage.Current.Clock.LocalTime - GetDateTime() >= timeSpan;
}

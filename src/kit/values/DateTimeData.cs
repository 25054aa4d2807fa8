namespace Kestrum;

/// <summary>A moment on the player's own clock, as saves write it. A new one is unset.</summary>
public sealed class DateTimeData
{
    public int year, month, day, hour, minute, second, milliSecond;

    public DateTimeData() { }

    public DateTimeData(DateTime dt) =>
        (year, month, day, hour, minute, second, milliSecond) = (dt.Year, dt.Month, dt.Day, dt.Hour, dt.Minute, dt.Second, dt.Millisecond);

    public static DateTimeData FromNow() => new(Stage.Current.Clock.LocalTime);

    /// <summary>So is a date that no calendar has: a failing disk needs one bit to make month 12 into 92.</summary>
    public bool IsNull() => GetDateTime() == default;

    /// <summary>The beginning of time for an unset one.</summary>
    public DateTime GetDateTime() => IsPossible ? new DateTime(year, month, day, hour, minute, second, milliSecond, DateTimeKind.Local) : default;

    /// <summary>Whether it is at least so long ago; an unset one always is.</summary>
    public bool CheckIfTimePassed(TimeSpan timeSpan) => IsNull() || Stage.Current.Clock.LocalTime - GetDateTime() >= timeSpan;

    bool IsPossible => year is >= 1 and <= 9999 && month is >= 1 and <= 12 && day >= 1 && day <= DateTime.DaysInMonth(year, month)
        && hour is >= 0 and < 24 && minute is >= 0 and < 60 && second is >= 0 and < 60 && milliSecond is >= 0 and < 1000;
}

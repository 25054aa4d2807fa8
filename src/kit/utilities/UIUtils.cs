namespace Kestrum;

/// <summary>Times and places as screens write them.</summary>
public static class UIUtils
{
    /// <summary>Minutes and seconds; an hour is 60:00.</summary>
    public static string TimeToStr(int seconds) => $"{seconds / 60:00}:{seconds % 60:00}";

    /// <summary>Minutes, seconds and hundredths, in a form that nobody takes for hours.</summary>
    public static string GetTimeAsStr(float timeSeconds) =>
        $"{(int)(timeSeconds / 60)}:{(int)(timeSeconds % 60):D2}.{(int)((timeSeconds - MathF.Floor(timeSeconds)) * 100):D2}";

    /// <summary>Beside such a time, what one has for it.</summary>
    public static string GetLimitAsStr(int seconds) => $"{seconds / 60}:{seconds % 60:00}";

    public static string GetPlace(int place) => place switch
    {
        1 => "1st",
        2 => "2nd",
        3 => "3rd",
        >= 4 and <= 10 => $"{place}th",
        _ => place.ToString(),
    };

    /// <summary>The text's key. From the fourth place on the number goes where it says &lt;val&gt;.</summary>
    public static string GetPlaceStringId(int place) => place is >= 1 and <= 3 ? $"{GetPlace(place)} Place" : "<val>th Place";
}

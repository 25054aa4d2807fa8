namespace Kestrum;

/// <summary>What one wants to know of a garage to tell it from another.</summary>
public static class Garages
{
    /// <summary>As one says it after "since".</summary>
    public static string Since(DateTime when)
    {
        DateTime now = Stage.Current.Clock.LocalTime;
        return when.ToString(when.Date == now.Date ? "t" : now - when < TimeSpan.FromDays(6) ? "dddd" : "d MMMM", RLM.Culture);
    }

    public static string When(DateTime when)
    {
        DateTime now = Stage.Current.Clock.LocalTime;
        string time = when.ToString("t", RLM.Culture);
        if (when.Date == now.Date) return RLM.TranslateInsert("today_at", time);
        return $"{when.ToString(now - when < TimeSpan.FromDays(6) ? "dddd" : "d MMMM", RLM.Culture)}, {time}";
    }
}

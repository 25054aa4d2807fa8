namespace Kestrum;

/// <summary>Whether the player was asked how he likes the game.</summary>
[SavedAs("Nodrix.RateUsData")]
public sealed class RateUsData
{
    /// <summary>In minutes.</summary>
    public const int NextShowDelay = 15;

    /// <summary>Whoever has put it off has his peace for so many days.</summary>
    public const int DaysUntilAgain = 7;

    public bool didShow, didAccept;
    public DateTimeData? nextShowTime;

    /// <summary>Not in his first minutes, and never again once he has answered.</summary>
    public bool IsTimeToAsk()
    {
        if (didAccept) return false;
        if (nextShowTime?.IsNull() == false) return Stage.Current.Clock.LocalTime >= nextShowTime.GetDateTime();
        nextShowTime = new DateTimeData(Stage.Current.Clock.LocalTime.AddMinutes(NextShowDelay));
        return false;
    }

    public void SetAsRejected() => (didShow, didAccept, nextShowTime) = (true, false, new DateTimeData(Stage.Current.Clock.LocalTime.AddDays(DaysUntilAgain)));
    public void SetAsAccepted() => didShow = didAccept = true;
}

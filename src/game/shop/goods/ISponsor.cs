namespace Kestrum;

/// <summary>Pays for what the player wants when he listens for a moment.</summary>
public interface ISponsor
{
    /// <summary>Answers once, perhaps much later: whether he did.</summary>
    void Ask(string placement, Action<bool> answer);
}

/// <summary>With a card at the edge of the screen. Whoever goes elsewhere meanwhile gets his thing all the same, so the asker should be there as long as the game.</summary>
public sealed class SponsorCards(Component asker) : ISponsor
{
    public void Ask(string placement, Action<bool> answer)
    {
        if (!Sponsors.HaveMoneyFor(placement) || !Sponsors.Ask(placement, asker, () => Listened(answer), left: () => answer(false))) answer(false);
    }

    /// <summary>Who asks for them by himself hears of them again.</summary>
    static void Listened(Action<bool> answer)
    {
        AdsManager.instance?.ComeBack();
        answer(true);
    }
}

namespace Kestrum;

/// <summary>The same money again from a sponsor: once, however often he is asked, and wherever the player goes while he listens.</summary>
public sealed class OnceMore(GameWorld world, float money)
{
    bool isGiven;

    /// <param name="given">For the page that shows it, if it is still there.</param>
    public void Ask(string placement, Action? given = null) => Sponsors.Ask(placement, () =>
    {
        if (TryGive()) given?.Invoke();
        return true;
    });

    public bool TryGive()
    {
        if (isGiven) return false;
        isGiven = true;
        new Reward { money = money }.Give(world, RLM.Translate("money_card"));
        return true;
    }
}

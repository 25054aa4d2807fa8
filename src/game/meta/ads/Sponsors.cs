namespace Kestrum;

/// <summary>How the game asks for a favor. Sponsors do it for the player's attention, or say that they have no time.</summary>
public static class Sponsors
{
    /// <summary>The favor comes when the card has been read, unless who asked is gone by then. Who has paid to be left alone gets it at once.</summary>
    /// <param name="left">For who waits: the player has sent the sponsor away.</param>
    /// <returns>False when nobody has time; the player has been told.</returns>
    public static bool Ask(string placement, Component asker, Action favor, Action? left = null)
    {
        if (AdsManager.instance is not { } sponsors || GameWorld.Self.Data.bonusData.NoAdsPlus)
        {
            favor();
            return true;
        }
        int code = sponsors.PlayReward(placement, watched =>
        {
            if (!asker.IsAlive()) return;
            if (watched == AdsManager.CODE_SUCCESS) favor();
            else left?.Invoke();
        });
        if (code == AdsManager.CODE_SUCCESS) return true;
        PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("prompt_failed_ads", 2, 1));
        return false;
    }

    /// <summary>For what is done in any case.</summary>
    public static void Thank(string placement)
    {
        if (AdsManager.instance is { } sponsors && !GameWorld.Self.Data.bonusData.NoAdsPlus) sponsors.PlayReward(placement, static _ => { });
    }
}

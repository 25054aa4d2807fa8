namespace Kestrum;

/// <summary>
/// How the game asks for a favor. Sponsors do it for the player's attention, or say that they have no time. Who has listened gets
/// what he was promised, once, wherever he has gone meanwhile: what needs him in its place waits until he asks there again.
/// </summary>
public static class Sponsors
{
    static GameWorld World => GameWorld.Self;

    /// <summary>He has once listened to one of them because he wanted to, as at the radio in the shop. Nobody else sees or hears of them, wherever they might help.</summary>
    public static bool AreKnown => World.Data.statsData.adsWatched > 0;

    /// <summary>Only to who can use it, and hardly ever twice in an evening: whoever was asked just now has answered for all of them.</summary>
    public static bool OfferThemselves => AreKnown && (World.Data.bonusData.NoAdsPlus || !AreAtLunch && !StayAway && World.purse.Money < World.economy.sponsorsHelpBelow);

    /// <summary>One has been heard out for this and could not do it yet, so it waits here at any time.</summary>
    public static bool HavePromised(string placement) => Promises.waiting.ContainsKey(placement);

    /// <summary>Whether asking one now leads to anything.</summary>
    public static bool HaveTime => AdsManager.instance is not { } sponsors || World.Data.bonusData.NoAdsPlus || sponsors.OneHasTime;

    /// <summary>All of them, and not only while one speaks.</summary>
    public static bool AreAtLunch => AdsManager.instance is { Waiting: <= 0, card.IsShown: false };

    /// <summary>For plain money: whoever has paid to be left alone gets it without a word, and no more often for that.</summary>
    public static bool HaveMoneyFor(string placement) => World.Data.bonusData.NoAdsPlus ? AdsManager.instance?.TryCall() != false : HaveTime || Promises.waiting.ContainsKey(placement);

    /// <summary>The firm that would be asked.</summary>
    public static string NextName => AdsManager.instance?.card.NextName ?? "";

    /// <summary>Why it has something to give.</summary>
    public static string NextOffer => AdsManager.instance?.card.NextOffer ?? "";

    /// <summary>For what he can have anywhere.</summary>
    /// <param name="given">For the page that shows it.</param>
    public static bool Ask(string placement, Reward reward, Action? given = null) => Ask(placement, () =>
    {
        reward.Give(World, RLM.Translate("money_card"));
        given?.Invoke();
        return true;
    });

    /// <summary>For what only <paramref name="asker"/> can do. Who has paid to be left alone gets it at once.</summary>
    /// <param name="left">For who waits: the player has sent the sponsor away.</param>
    /// <returns>False when nobody has time; the player has been told.</returns>
    public static bool Ask(string placement, Component asker, Action favor, Action? left = null) => Ask(placement, () =>
    {
        if (!asker.IsAlive()) return false;
        favor();
        return true;
    }, left);

    /// <param name="favor">False when it cannot be done where the player is now.</param>
    public static bool Ask(string placement, Func<bool> favor, Action? left = null)
    {
        if (AdsManager.instance is not { } sponsors || World.Data.bonusData.NoAdsPlus)
        {
            favor();
            Save();
            return true;
        }
        if (Promises.TryTake(placement))
        {
            Keep(placement, favor);
            return true;
        }
        int code = sponsors.PlayReward(placement, watched =>
        {
            if (watched == AdsManager.CODE_SUCCESS) Keep(placement, favor);
            else left?.Invoke();
        });
        if (code == AdsManager.CODE_SUCCESS) return true;
        // Whoever presses again while one speaks hears him out.
        if (AreAtLunch) PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("prompt_failed_ads", 3, 1));
        return false;
    }

    /// <summary>He has seen an offer. Whether he took it or not, the next one comes much later.</summary>
    public static void HaveOffered(bool wasTaken)
    {
        AdsManager.instance?.StayAway();
        if (!wasTaken) AdsManager.instance?.card.LetNextSpeak();
    }

    /// <summary>For what is done in any case: who asked for nothing hears a line in passing, and sees no card.</summary>
    public static void Thank(string placement)
    {
        if (OfferThemselves && AdsManager.instance is { AllHaveTime: true } sponsors && !World.Data.bonusData.NoAdsPlus) sponsors.Mention(placement);
    }

    static bool StayAway => AdsManager.instance is { IsAway: true };

    static SponsorPromises Promises => World.ds.GetOrLoad<SponsorPromises>();

    static void Keep(string placement, Func<bool> favor)
    {
        if (!favor())
        {
            Promises.Add(placement);
            PlayerMessages.Self?.PrintLocalized(new PrintMsgArgs("sponsor_remembers", 4, 1));
        }
        Save();
    }

    static void Save() => World.sceneService?.SaveGame();
}

namespace Kestrum;

/// <summary>What has come for the player stands beside the back door, until he opens it there or reads of it in the garage.</summary>
public sealed class ParcelAtDoor : Usable
{
    const float SecondsToRead = 5;

    [Handed] readonly GameWorld world = null!;
    [Authored] SoundID? opens;

    DailyRewardsManager Gifts => world.dailyRewards;

    /// <summary>Whoever is at work on his first car has enough to find.</summary>
    bool IsThere => world.Data.gpd.tutorialData.firstCarAssembleCompleted && !WorldState.WorksForCustomer && Gifts.NextWaiting >= 0;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        int gift = Gifts.NextWaiting;
        if (gift < 0 || Gifts.ClaimReward(gift) is not { } reward) return;
        world.sceneService.SaveGame();
        SoundManager.Inst?.PlayAt(opens, Transform.Position);
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{RLM.Translate(Gifts.KeyOf(gift))}\n{reward.Text}", SecondsToRead, 1));
        Object.Active = IsThere;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Gifts.CheckIfAnyRewardsUnlocked();
        Object.Active = IsThere;
    }
}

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

    /// <summary>It waits to be taken, and nothing else stands there.</summary>
    public override float Shyness => 1;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        int gift = Gifts.NextWaiting;
        if (gift < 0 || Gifts.ClaimReward(gift) is not { } reward) return;
        world.sceneService.SaveGame();
        SoundManager.Inst?.PlayAt(opens, Transform.Position);
        PlayerMessages.Self?.Print(new PrintMsgArgs($"{RLM.Translate(Gifts.KeyOf(gift))}\n{reward.Text}", SecondsToRead, 1));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Gifts.CheckIfAnyRewardsUnlocked();
        world.happenings.Heard += OnHeard;
        Object.Active = IsThere;
    }

    protected override void OnDestroyed() => world?.happenings.Heard -= OnHeard;

    /// <summary>In the garage it is opened from the menu.</summary>
    void OnHeard(Happening one)
    {
        if (one.What is What.GiftTaken or What.GiftArrived) Object.Active = IsThere;
    }
}

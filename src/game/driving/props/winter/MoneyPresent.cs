/*
 * A present that pays out once and then disappears. Use marks it as taken in the saved data, gives
 * the money and calls GivePresent, which only does the show: message, confetti, sound and the
 * hiding. canTake decides whether there is an offer and a highlight.
 */
namespace Kestrum;

/// <summary>Somebody left it at the pier, and somebody else may have it once.</summary>
public sealed class MoneyPresent : Usable
{
    const float StaysFor = 3; // seconds

    [Handed] readonly IWithPrices world = null!;

    public PresentUI messages = null!;
    public Particles? confetti;
    public SoundID? sound;

    [NotAuthored] public bool canTake = true;

    public override Offer? MainNow => canTake ? main : null;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = canTake;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        if (!canTake) return;
        GameWorld world = player.world;
        world.Data.gpd.didTakePresent2025 = true;
        // The present stays in sight for three more seconds, and a second Use in that time must
        // not pay again.
        canTake = false;
        new Reward { money = world.economy.snowmanPresentAmount }.Give(world);
        GivePresent();
    }

    /// <summary>
    /// Gives no money itself; Use has done that already.
    /// </summary>
    public void GivePresent()
    {
        messages.ShowPresent(world.economy.snowmanPresentAmount);
        confetti?.Play();
        if (sound != null) SoundManager.Inst?.PlayAt(sound, Transform.Position);
        StartRoutine(HideSoon());
    }

    IEnumerator<Wait> HideSoon()
    {
        yield return Wait.Seconds(StaysFor);
        Object.Active = false;
    }
}

/*
 * Can be used only while canTalkTo is set, which SnowmanCounter does; Talk then shows the message,
 * puts out the present and clears the flag again.
 */
namespace Kestrum;

/// <summary>The head of the last one. It bears no grudge and knows where the present is.</summary>
public sealed class SnowmanTrophy : Usable
{
    [Handed] readonly WorldData data = null!;
    [NotAuthored] public bool canTalkTo;

    public MoneyPresent present = null!;
    public PresentUI messages = null!;

    public override Offer? MainNow => canTalkTo ? main : null;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = canTalkTo;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        if (canTalkTo) Talk();
    }

    public void Talk()
    {
        messages.ShowMessage();
        // The present appears in any case, but can be taken only if it was not before.
        present.canTake = !data.gpd.didTakePresent2025;
        present.Object.Active = true;
        canTalkTo = false;
        // The highlight does not follow canTalkTo by itself.
        OnLookedAway();
    }
}

/*
 * Writes the player's money without its fraction, jumping to the first sum and counting to later
 * ones, while Tell shows a single change beside it and fades it out.
 */
namespace Kestrum;

/// <summary>The player's money. What came or went shows for a moment beside it, and what for.</summary>
public sealed class MoneyUI : Component
{
    const float SecondsToRead = 5;

    [Authored] CountingLabel amountText = null!;
    [Authored] FadeElement changed = null!;
    [Authored] Label changedText = null!, forWhat = null!;

    bool isShown;
    Routine? leaving;

    public void SetAmount(float amount)
    {
        if (isShown) amountText.CountTo(Math.Truncate(amount));
        else SetNow(amount);
    }

    public void SetNow(float amount)
    {
        amountText.SetNow(Math.Truncate(amount));
        isShown = true;
    }

    public void Tell(MoneyChange change)
    {
        // The sign is written by hand: -1234.5 gives a minus and 1234 with the culture's grouping,
        // and zero gets a plus.
        changedText.Text = string.Create(RLM.Culture, $"{(change.Money < 0 ? '\u2212' : '+')}{Math.Truncate(MathF.Abs(change.Money)):N0}");
        forWhat.Text = change.ForWhat;
        changed.FadeIn();
        // Otherwise the wait of an earlier change would fade this one out too soon.
        leaving?.Stop();
        leaving = StartRoutine(Leave());
    }

    protected override void OnDisabled() => changed.Off();

    IEnumerator<Wait> Leave()
    {
        yield return Wait.RealSeconds(SecondsToRead);
        changed.FadeOutAndHide();
    }
}

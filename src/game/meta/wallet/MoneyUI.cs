namespace Kestrum;

/// <summary>The player's money. What was spent shows for a moment beside it.</summary>
public sealed class MoneyUI : Component
{
    [Authored] CountingLabel amountText = null!;
    [Authored] FadeElement? changed;
    [Authored] Label? changedText;

    bool isShown;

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

    public void SubtractMoney(float finalAmount, float subtracted)
    {
        SetAmount(finalAmount);
        changedText?.Text = string.Create(RLM.Culture, $"\u2212{Math.Truncate(subtracted):N0}");
        changed?.SetIn();
        changed?.FadeOut();
    }
}

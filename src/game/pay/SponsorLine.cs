namespace Kestrum;

/// <summary>A line in an account: which firm of the town adds how much. Without anybody who has time there is no such line.</summary>
public sealed class SponsorLine : MyButton
{
    [Authored] LocalizedTextPrinter sponsor = null!;
    [Authored] Label added = null!;
    [Authored] Color offered, given;

    public void Show(string adds)
    {
        Object.Active = Sponsors.HaveTime;
        sponsor.TranslatePrintWithReplace("sponsor_line", Sponsors.NextName);
        (added.Text, added.Color) = (adds, offered);
        SetInteractable(true);
    }

    /// <summary>It stays in the account.</summary>
    public void ShowGiven()
    {
        added.Color = given;
        SetInteractable(false);
    }
}

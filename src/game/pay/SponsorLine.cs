namespace Kestrum;

/// <summary>A line in an account: which firm of the town adds how much. Without anybody who has time there is no such line.</summary>
public sealed class SponsorLine : MyButton
{
    [Authored] LocalizedTextPrinter sponsor = null!;
    [Authored] Label added = null!;
    [Authored] Color offered, given;
    string name = "";

    public void Show(string adds)
    {
        Object.Active = Sponsors.HaveTime;
        sponsor.TranslatePrintWithReplace("sponsor_line", name = Sponsors.NextName);
        (added.Text, added.Color) = (adds, offered);
        SetInteractable(true);
    }

    /// <summary>It stays in the account, by the name of who gave it.</summary>
    public void ShowGiven()
    {
        sponsor.textView.Text = name;
        added.Color = given;
        SetInteractable(false);
    }
}

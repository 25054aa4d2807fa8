namespace Kestrum;

/// <summary>A line in an account: which firm of the town adds how much. Without anybody who offers it and has time there is no such line.</summary>
public sealed class SponsorLine : MyButton
{
    [Authored] LocalizedTextPrinter sponsor = null!;
    [Authored] Label added = null!;
    [Authored] Color offered, given;
    string name = "";

    public void Show(string adds)
    {
        Object.Active = Sponsors.OfferThemselves && Sponsors.HaveTime;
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

    protected override void OnEnabled()
    {
        base.OnEnabled();
        btn.Clicked.Add(LeadOn);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        btn.Clicked.Remove(LeadOn);
    }

    /// <summary>Nobody has to wait for the sponsor: the next key already means the way on.</summary>
    void LeadOn()
    {
        if (btn.HasFocus && !(Sponsors.HaveTime && btn.Interactable)) Stage.Interface.Focus.MoveOn();
    }
}

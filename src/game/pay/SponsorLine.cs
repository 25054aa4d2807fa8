namespace Kestrum;

/// <summary>A line below an account: which firm of the town would add how much, and why. Most accounts have none.</summary>
public sealed class SponsorLine : MyButton
{
    [Authored] Label sponsor = null!, added = null!;
    [Authored] Color offered, given;
    string name = "";
    bool isOpen;

    /// <param name="isOffered">For who has chosen his moment himself.</param>
    public void Show(string adds, bool? isOffered = null)
    {
        Object.Active = isOpen = (isOffered ?? Sponsors.OfferThemselves) && Sponsors.HaveTime;
        (name, sponsor.Text) = (Sponsors.NextName, Sponsors.NextOffer);
        (added.Text, added.Color) = (adds, offered);
        SetInteractable(true);
    }

    /// <summary>It stays in the account, by the name of who gave it.</summary>
    public void ShowGiven()
    {
        sponsor.Text = name;
        added.Color = given;
        SetInteractable(false);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        btn.Clicked.Add(Answer);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        btn.Clicked.Remove(Answer);
        if (isOpen) Sponsors.HaveOffered(wasTaken: false);
        isOpen = false;
    }

    /// <summary>Nobody has to wait for the sponsor: the next key already means the way on.</summary>
    void Answer()
    {
        if (isOpen) Sponsors.HaveOffered(wasTaken: true);
        isOpen = false;
        if (btn.HasFocus && !(Sponsors.HaveTime && btn.Interactable)) Stage.Interface.Focus.MoveOn();
    }
}

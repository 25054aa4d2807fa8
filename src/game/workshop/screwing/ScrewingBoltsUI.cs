namespace Kestrum;

/// <summary>While the player turns bolts: of which part, how many are tight, and the way out.</summary>
public sealed class ScrewingBoltsUI : Component, IEveryFrame
{
    [Authored] LookAtTextUI partName = null!;
    [Authored] Label tight = null!, total = null!;
    [Authored] MyButton leave = null!;
    [Authored] SceneObject what = null!;
    [Authored] BoltRing ring = null!;

    CarPartWithScrews part = null!;
    int shown = -1;
    bool asksForMore;

    /// <summary>Where he presses next, and when.</summary>
    public BoltRing Ring => ring;

    /// <param name="onLeave">Null while all goes by itself, and is over in a moment.</param>
    public void Show(CarPartWithScrews part, Action? onLeave)
    {
        (this.part, shown) = (part, -1);
        partName.ShowText(part.nameId);
        total.Text = $"/{part.ScrewsCount}";
        leave.Object.Active = what.Active = asksForMore = onLeave != null;
        if (onLeave != null) leave.OverrideMainCallback(onLeave);
        Object.Active = true;
        EveryFrame(0);
    }

    public void Hide() => Object.Active = false;

    public void EveryFrame(float seconds)
    {
        int count = 0;
        foreach (ScrewView screw in part.Screws)
            if (screw.IsIn)
                count++;
        if (asksForMore && part.GetState()) leave.Object.Active = what.Active = asksForMore = false;
        if (count == shown) return;
        shown = count;
        tight.Text = count.ToString(RLM.Culture);
    }
}

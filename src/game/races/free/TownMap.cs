namespace Kestrum;

/// <summary>All of the place that he drives about in, for as long as he looks: his car waits.</summary>
public sealed class TownMap : Component, IEveryFrame
{
    const int UntilDrawn = 3; // frames

    [Authored] SceneObject page = null!;
    [Authored] MinimapUI whole = null!;
    [Authored] Template sign = null!;

    /// <summary>By name, to the east and to the north in meters.</summary>
    [Authored] Dictionary<string, Vector2> names = [];

    [Authored] MyButton closeBtn = null!;

    int shownFor;

    public void Open()
    {
        if (page.Active || Stage.Clock.TimeScale == 0) return;
        page.Active = true;
        Stage.Clock.Pause(this);
    }

    public void EveryFrame(float seconds)
    {
        if (page.Active && ++shownFor == UntilDrawn) NameStreets();
        if (!Stage.Input.WasPressed(Key.M) && !(Stage.Input.IsHeld(Key.RightStick) && Stage.Input.WasPressed(Key.Select))) return;
        if (page.Active) Close();
        else Open();
    }

    protected override void OnCreated() => closeBtn.AddMainCallback(Close);

    protected override void OnDisabled() => Close();

    void NameStreets()
    {
        foreach ((string name, Vector2 at) in names) whole.PutOnMap(sign, new Vector3(at.X, 0, at.Y)).GetInTree<LocalizedTextPrinter>()!.TranslatePrintNow(name);
    }

    void Close()
    {
        page.Active = false;
        Stage.Clock.GoOn(this);
    }
}

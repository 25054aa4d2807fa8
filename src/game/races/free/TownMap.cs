namespace Kestrum;

/// <summary>All of the place that he drives about in, for as long as he looks: his car waits.</summary>
public sealed class TownMap : Component, IEveryFrame
{
    const int UntilDrawn = 3; // frames
    const float Margin = 4; // pixels

    [Authored] SceneObject page = null!;
    [Authored] MinimapUI whole = null!;
    [Authored] Template sign = null!;

    /// <summary>By name, to the east and to the north in meters.</summary>
    [Authored] Dictionary<string, Vector2> names = [];

    [Authored] MyButton closeBtn = null!;

    /// <summary>For who does not care to drive it.</summary>
    [Authored] WayHome wayHome = null!;

    int shownFor;

    public void Open()
    {
        if (page.Active || Stage.Clock.TimeScale == 0) return;
        page.Active = true;
        Stage.Clock.Pause(this);
    }

    public void GoHome()
    {
        Close();
        wayHome.Take();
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
        Area map = whole.Object.Get<Rect>()!.OnScreen;
        foreach ((string name, Vector2 at) in names)
        {
            LocalizedTextPrinter text = whole.PutOnMap(sign, new Vector3(at.X, 0, at.Y)).GetInTree<LocalizedTextPrinter>()!;
            text.TranslatePrintNow(name);
            // At the rim a long name moves inwards.
            Rect written = text.Object.Get<Rect>()!;
            float beyond = Math.Max(map.Min.X + Margin - written.OnScreen.Min.X, 0) - Math.Max(written.OnScreen.Max.X - map.Max.X + Margin, 0);
            written.Shift = new Vector2(beyond / written.Canvas!.Scale, 0);
        }
    }

    void Close()
    {
        page.Active = false;
        Stage.Clock.GoOn(this);
    }
}

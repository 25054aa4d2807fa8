namespace Kestrum;

/// <summary>All of the place that he drives about in, for as long as he looks: his car waits.</summary>
public sealed class TownMap : Component, IEveryFrame
{
    [Authored] SceneObject page = null!;
    [Authored] MyButton closeBtn = null!;

    public void Open()
    {
        if (page.Active || Stage.Clock.TimeScale == 0) return;
        page.Active = true;
        Stage.Clock.Pause(this);
    }

    public void EveryFrame(float seconds)
    {
        if (!Stage.Input.WasPressed(Key.M) && !(Stage.Input.IsHeld(Key.RightStick) && Stage.Input.WasPressed(Key.Select))) return;
        if (page.Active) Close();
        else Open();
    }

    protected override void OnCreated() => closeBtn.AddMainCallback(Close);

    protected override void OnDisabled() => Close();

    void Close()
    {
        page.Active = false;
        Stage.Clock.GoOn(this);
    }
}

namespace Kestrum;

/// <summary>Stops the world while the driver sets up his car.</summary>
public sealed class QuorvCarSettingsUI : Component
{
    public MyButton closeBtn = null!;

    /// <summary>Of the same object: it switches the screen off when it is out.</summary>
    public SlideElement slideElement = null!;

    public void Show()
    {
        Object.Active = true;
        Stage.Clock.Pause(this);
        slideElement.GoIn();
    }

    public void Close()
    {
        Stage.Clock.GoOn(this);
        slideElement.GoOut();
    }

    protected override void OnStarted() => closeBtn.AddMainCallback(Close);
}

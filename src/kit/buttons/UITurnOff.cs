namespace Kestrum;

/// <summary>Hides everything on the screen but itself, for looking at the car.</summary>
[Needs<MyButton>]
public sealed class UITurnOff : Component
{
    [Authored] Image img = null!;
    [Authored] Sprite? onSprite;
    [Authored] Sprite? offSprite;
    [Authored] Canvas rootCanvas = null!;

    [NotAuthored] public bool hidden { get; private set; }

    protected override void OnStarted() => Object.Get<MyButton>()!.AddMainCallback(OnBtn);

    public void OnBtn()
    {
        hidden = !hidden;
        img.Sprite = hidden ? offSprite : onSprite;
        rootCanvas.Enabled = !hidden;
    }
}

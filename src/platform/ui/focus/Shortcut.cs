namespace Kestrum.Platform;

/// <summary>A key that does something wherever the focus is, as long as no other layer covers this. Beside a control it presses that: "Shortcut": "nextTab".</summary>
public sealed class Shortcut : CanvasComponent
{
    [MainField] public InterfaceKey Key = InterfaceKey.Second;
    public Signal Pressed = new();

    internal void Press()
    {
        if (Object.Get<Control>() is { IsUsable: true } control) control.OnClicked();
        Pressed.Send();
    }

    protected override void OnEnabled() => Stage.Interface.Focus.Add(this);
    protected override void OnDisabled() => Stage.Interface.Focus.Remove(this);
}

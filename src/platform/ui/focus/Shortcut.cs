namespace Kestrum.Platform;

/// <summary>A key that does something wherever the focus is, as long as no other layer covers this. Beside a control it presses that: "Shortcut": "nextTab".</summary>
public sealed class Shortcut : CanvasComponent
{
    [MainField] public InterfaceKey Key = InterfaceKey.Second;
    public Signal Pressed = new();

    /// <summary>It leads to the left or the right, and so to the other one in a language that is written from right to left.</summary>
    public bool IsSideways;

    internal bool Hears(InterfaceKey key) => Key == (IsSideways && Stage.Interface.RunsLeft ? Opposite(key) : key);

    internal void Press()
    {
        if (Object.Get<Control>() is { IsUsable: true } control) control.OnClicked();
        Pressed.Send();
    }

    static InterfaceKey Opposite(InterfaceKey key) => key switch { InterfaceKey.PreviousTab => InterfaceKey.NextTab, InterfaceKey.NextTab => InterfaceKey.PreviousTab, _ => key };

    protected override void OnEnabled() => Stage.Interface.Focus.Add(this);
    protected override void OnDisabled() => Stage.Interface.Focus.Remove(this);
}

namespace Kestrum.Platform;

/// <summary>One of several options with an arrow on each side: clicks and the keys left and right go to its neighbours.</summary>
public sealed class Stepper : OptionControl
{
    /// <summary>A click on it goes back; any other goes on.</summary>
    public Rect? Previous;

    protected override void OnPressed(Pointer pointer) => Step(Previous?.OnScreen.Contains(pointer.Position) == true ? -1 : 1);

    protected internal override bool OnKey(InterfaceKey key, KeyModifiers modifiers)
    {
        if (key is not (InterfaceKey.Left or InterfaceKey.Right)) return false;
        Step(key == InterfaceKey.Right != Rect.IsMirrored ? 1 : -1);
        return true;
    }

    void Step(int by)
    {
        if (Options.Count > 0) Value = (Value + by + Options.Count) % Options.Count;
    }
}

/*
 * Passes pointer events on to whoever listens and answers the keys while it has the focus: Confirm
 * clicks done, Second moves the focus to it, and arrows are merely reported as handled.
 */
namespace Kestrum;

/// <summary>The picture, as something to drag in. Arrow keys stay here until the second key leads to the buttons.</summary>
public sealed class PlacingArea : Control, IPointerDrag, IPointerWheel
{
    [Authored] Button done = null!;

    public event Action<Pointer>? Began, Moved;
    public event Action? Ended;
    public event Action<float>? Wheel;

    /// <summary>
    /// Listeners hear Began before a drag is certain, so they have chosen what it moves by the
    /// first Moved.
    /// </summary>
    public void DragMayBegin(Pointer pointer) => Began?.Invoke(pointer);
    public void DragBegins(Pointer pointer) { }
    public void Drags(Pointer pointer) => Moved?.Invoke(pointer);
    public void DragEnds(Pointer pointer) => Ended?.Invoke();
    public void WheelTurns(Pointer pointer) => Wheel?.Invoke(pointer.Wheel.Y);

    protected override bool OnKey(InterfaceKey key, KeyModifiers modifiers)
    {
        if (key == InterfaceKey.Confirm) done.Click();
        if (key == InterfaceKey.Second) Stage.Interface.Focus.Take(done);
        return key is InterfaceKey.Confirm or InterfaceKey.Second or InterfaceKey.Left or InterfaceKey.Right or InterfaceKey.Up or InterfaceKey.Down;
    }
}

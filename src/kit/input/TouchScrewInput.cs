namespace Kestrum;

/// <summary>Points at bolts with the mouse or a finger; the keys take the next one by themselves.</summary>
public sealed class TouchScrewInput : Component, IEveryFrame
{
    static readonly Key[] next = [Key.E, Key.Space, Key.Enter, Key.South, Key.West], exit = [Key.Escape, Key.RightButton, Key.F, Key.East];

    /// <summary>At a point of the screen; nowhere in particular when it was a key.</summary>
    public event Action<Vector2?>? OnTouch;
    public event Action? OnExit;

    public override int FrameOrder => -100;

    public void EveryFrame(float seconds)
    {
        if (Stage.Input.WasPressed(Key.LeftButton) && Stage.Interface.Pointers.Find(Stage.Input.Pointer) == null) OnTouch?.Invoke(Stage.Input.Pointer);
        if (Pressed(next)) OnTouch?.Invoke(null);
        if (Pressed(exit)) OnExit?.Invoke();
    }

    protected override void OnCreated() => Enabled = false;

    bool Pressed(Key[] keys)
    {
        foreach (Key key in keys)
            if (Stage.Input.WasPressed(key))
                return true;
        return false;
    }
}

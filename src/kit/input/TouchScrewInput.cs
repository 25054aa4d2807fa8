namespace Kestrum;

/// <summary>Points at bolts with the mouse or a finger; the keys take the next one by themselves.</summary>
public sealed class TouchScrewInput : Component, IEveryFrame
{
    /// <summary>Seconds: whoever only taps lets go before, and whoever still holds the key from before has arrived by then.</summary>
    const float LongPress = 0.45f;

    static readonly Key[] next = [Key.E, Key.Space, Key.Enter, Key.South, Key.West], exit = [Key.Escape, Key.RightButton, Key.F, Key.East];

    /// <summary>At a point of the screen; nowhere in particular when it was a key.</summary>
    public event Action<Vector2?>? OnTouch;
    public event Action? OnExit;

    readonly List<int> fingers = [];
    float heldFor;

    /// <summary>Some key, the mouse button or a finger stays down: he wants all of them.</summary>
    public bool IsHeldOn => IsRunning && heldFor > LongPress;

    public override int FrameOrder => -100;

    public void EveryFrame(float seconds)
    {
        if (Stage.Input.WasPressed(Key.LeftButton) && Stage.Interface.Pointers.Find(Stage.Input.Pointer) == null) OnTouch?.Invoke(Stage.Input.Pointer);
        foreach (Pointer finger in Stage.Interface.Pointers.All)
            if (finger.IsFinger && IsNew(finger) && finger.Over == null)
                OnTouch?.Invoke(finger.Position);
        if (Pressed(next)) OnTouch?.Invoke(null);
        heldFor = IsHeld() ? heldFor + seconds : 0;
        if (Pressed(exit)) OnExit?.Invoke();
    }

    protected override void OnCreated() => Enabled = false;
    protected override void OnDisabled() => heldFor = 0;

    bool IsNew(Pointer finger)
    {
        bool wasDown = fingers.Contains(finger.Id);
        if (finger.IsDown && !wasDown) fingers.Add(finger.Id);
        else if (!finger.IsDown) fingers.Remove(finger.Id);
        return finger.IsDown && !wasDown;
    }

    bool IsHeld()
    {
        foreach (Key key in next)
            if (Stage.Input.IsHeld(key))
                return true;
        if (Stage.Input.IsHeld(Key.LeftButton) && Stage.Interface.Pointers.Find(Stage.Input.Pointer) == null) return true;
        foreach (Pointer finger in Stage.Interface.Pointers.All)
            if (finger is { IsFinger: true, IsDown: true } && Stage.Interface.Pointers.Find(finger.Position) == null)
                return true;
        return false;
    }

    bool Pressed(Key[] keys)
    {
        foreach (Key key in keys)
            if (Stage.Input.WasPressed(key))
                return true;
        return false;
    }
}

namespace Kestrum;

/// <summary>Points at bolts with the mouse or a finger; the keys take the next one by themselves.</summary>
public sealed class TouchScrewInput : Component, IEveryFrame
{
    static readonly Key[] next = [Key.E, Key.Space, Key.Enter, Key.South, Key.West], exit = [Key.Escape, Key.RightButton, Key.F, Key.East];

    /// <summary>At a point of the screen; nowhere in particular when it was a key.</summary>
    public event Action<Vector2?>? OnTouch;
    public event Action? OnExit;

    readonly List<int> fingers = [];

    public override int FrameOrder => -100;

    public void EveryFrame(float seconds)
    {
        if (Stage.Input.WasPressed(Key.LeftButton) && Stage.Interface.Pointers.Find(Stage.Input.Pointer) == null) OnTouch?.Invoke(Stage.Input.Pointer);
        foreach (Pointer finger in Stage.Interface.Pointers.All)
            if (finger.IsFinger && IsNew(finger) && finger.Over == null)
                OnTouch?.Invoke(finger.Position);
        if (Pressed(next)) OnTouch?.Invoke(null);
        if (Pressed(exit)) OnExit?.Invoke();
    }

    protected override void OnCreated() => Enabled = false;

    bool IsNew(Pointer finger)
    {
        bool wasDown = fingers.Contains(finger.Id);
        if (finger.IsDown && !wasDown) fingers.Add(finger.Id);
        else if (!finger.IsDown) fingers.Remove(finger.Id);
        return finger.IsDown && !wasDown;
    }

    bool Pressed(Key[] keys)
    {
        foreach (Key key in keys)
            if (Stage.Input.WasPressed(key))
                return true;
        return false;
    }
}

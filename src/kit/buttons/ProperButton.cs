namespace Kestrum;

/// <summary>A button that works as long as it is held: by a pointer, or by the key that confirms while it has the focus.</summary>
public class ProperButton : Button, IEveryFrame
{
    static readonly Key[] confirming = [Key.E, Key.Enter, Key.PadEnter, Key.South];

    bool isHeldByKey;

    public event Action? OnDown, OnUp;

    [NotAuthored] public bool IsDown { get; private set; }

    /// <summary>The last pointer on it; null when it was a key.</summary>
    [NotAuthored] public Pointer? lastEventData { get; private set; }

    protected override void OnPressed(Pointer pointer) => Press(pointer);

    protected override void OnReleased(Pointer pointer)
    {
        lastEventData = pointer;
        Release();
    }

    protected override void OnDisabled()
    {
        Release(); // who holds it would otherwise pour for ever
        base.OnDisabled();
    }

    protected override bool OnKey(InterfaceKey key, KeyModifiers modifiers)
    {
        if (key == InterfaceKey.Confirm) PressByKey();
        return false;
    }

    /// <summary>Also for whoever has come here by the key that he still holds.</summary>
    public void PressByKey()
    {
        if (IsDown) return;
        isHeldByKey = true;
        Press(null);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (isHeldByKey && !IsConfirming()) Release();
        if (IsDown) WhileDown(Stage.Clock.RealFrameSeconds);
    }

    protected virtual void WhileDown(float seconds) { }

    protected virtual void Press(Pointer? pointer)
    {
        lastEventData = pointer;
        IsDown = true;
        OnDown?.Invoke();
    }

    protected virtual void Release()
    {
        isHeldByKey = false;
        if (!IsDown) return;
        IsDown = false;
        OnUp?.Invoke();
    }

    bool IsConfirming()
    {
        foreach (Key key in confirming)
            if (Stage.Input.IsHeld(key))
                return true;
        return false;
    }
}

namespace Kestrum;

/// <summary>The plate itself, as something to write on: keys go along it and turn its letters, a finger or the wheel does too.</summary>
public sealed class PlateLetters : Control, IPointerDrag, IPointerWheel
{
    const float PixelsForSign = 46, SettlesBy = 14;

    /// <summary>Writes for those who have no keys.</summary>
    [Authored] InputField typed = null!;

    [Authored] Button done = null!;

    bool isDragging;

    public PlateWriting? writing;

    /// <summary>How far its wheel stands from the sign, in pixels of the canvas: it follows the finger, and rolls on where keys turn it.</summary>
    public float Rolled { get; private set; }

    /// <summary>Which section lies there on the screen.</summary>
    public Func<Vector2, int>? SectionAt;
    public event Action? Changed;

    /// <summary>Silently: the buttons that do it click themselves.</summary>
    public void Turn(int by)
    {
        Rolled -= by * PixelsForSign;
        writing?.Turn(by);
        Changed?.Invoke();
    }

    public void Settle(float seconds)
    {
        if (!isDragging) Rolled *= MathF.Exp(-SettlesBy * seconds);
    }

    public void WheelTurns(Pointer pointer)
    {
        if (pointer.Wheel.Y != 0) Roll(pointer.Wheel.Y > 0 ? -1 : 1);
    }

    public void DragBegins(Pointer pointer) => isDragging = true;
    public void DragEnds(Pointer pointer) => isDragging = false;

    public void Drags(Pointer pointer)
    {
        Rolled += pointer.Delta.Y / (Rect.Canvas?.Scale ?? 1);
        int signs = (int)MathF.Round(Rolled / PixelsForSign);
        if (signs != 0) Roll(signs);
    }

    protected override void OnPressed(Pointer pointer)
    {
        if (SectionAt != null) Do(() => writing!.GoTo(SectionAt(pointer.Position)));
    }

    /// <summary>Somebody typed what no plate can show.</summary>
    public event Action? Refused;

    protected override void OnLetter(char letter) => Do(() =>
    {
        if (!writing!.Type(letter)) Refused?.Invoke();
    });

    /// <summary>Brings the keyboard on the screen, where there is no other. What stood there is replaced, as with real keys: a full plate would take no letter.</summary>
    public void Lend()
    {
        typed.SetQuietly("");
        Stage.Interface.LendsKeyboard?.Invoke(typed);
    }

    protected override bool OnKey(InterfaceKey key, KeyModifiers modifiers)
    {
        switch (key)
        {
            case InterfaceKey.Left or InterfaceKey.Right: Do(key == InterfaceKey.Right == writing!.RunsLeft ? writing.PrevSection : writing.NextSection); return true;
            case InterfaceKey.Up: Roll(-1); return true;
            case InterfaceKey.Down: Roll(1); return true;
            case InterfaceKey.Erase: Do(writing!.Erase); return true;
            case InterfaceKey.Delete: Do(writing!.RemoveSection); return true;
            case InterfaceKey.Confirm: done.Click(); return true;
            // On a keyboard they are letters.
            case InterfaceKey.Use or InterfaceKey.PreviousTab or InterfaceKey.NextTab: return Stage.Input.Device == InputDevice.Keyboard;
            default: return false;
        }
    }

    protected override void OnStarted() => typed.Changed.Add(text => Do(() => writing!.Write(text)));

    void Roll(int by)
    {
        Turn(by);
        SoundManager.Inst?.Tick();
    }

    void Do(Action change)
    {
        if (writing == null) return;
        change();
        Changed?.Invoke();
        SoundManager.Inst?.Tick();
    }
}

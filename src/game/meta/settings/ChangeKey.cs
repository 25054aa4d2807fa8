namespace Kestrum;

/// <summary>A line that puts something on another key: click it, then press that key. What was there changes places with it.</summary>
public sealed class ChangeKey : Button, IEveryFrame
{
    // Texts are written and screens are used with the others.
    static readonly Key[] choices = [.. Enum.GetValues<Key>().Where(static key => key is <= Key.Grave or Key.Tab or Key.CapsLock or Key.PageUp or Key.PageDown or >= Key.LeftShift and <= Key.RightAlt)];

    bool isWaiting;

    KeyHint Hint => field ??= Object.GetInTree<KeyHint>()!;

    public void EveryFrame(float seconds)
    {
        if (!isWaiting) return;
        if (Stage.Input.WasPressed(Key.Escape)) Stop();
        foreach (Key pressed in choices)
        {
            if (!Stage.Input.WasPressed(pressed)) continue;
            KeyLayout layout = Stage.Input.Layout;
            layout.Put(KeySigns.KeyOf(Hint.keyboard)!.Value, layout.PlaceOf(pressed));
            Stop();
            return;
        }
    }

    protected override void OnClicked()
    {
        base.OnClicked();
        isWaiting = true;
        Hint.Ask();
    }

    /// <summary>The key that is being chosen does nothing else.</summary>
    protected override bool OnKey(InterfaceKey key, KeyModifiers modifiers) => isWaiting;

    protected override void OnDisabled()
    {
        if (isWaiting) Stop();
        base.OnDisabled();
    }

    void Stop()
    {
        isWaiting = false;
        Hint.Refresh();
    }
}

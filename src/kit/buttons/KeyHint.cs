namespace Kestrum;

/// <summary>Shows the key for something: square on a keyboard, round on a pad, and none with a touch screen.</summary>
public sealed class KeyHint : Component, IEveryFrame
{
    public string keyboard = "", pad = "";
    [Authored] Label text = null!;
    [Authored] Image frame = null!;
    [Authored] Sprite square = null!;
    [Authored] Sprite round = null!;

    /// <summary>The sign that the player sees now.</summary>
    public string Shown => text.Text;

    InputDevice? shown;
    int language, layout;

    /// <summary>Shows that a key is to be pressed, until it is shown anew.</summary>
    public void Ask() => text.Text = "?";

    public void Refresh() => shown = null;

    /// <summary>Before the first picture, or it would show an empty box.</summary>
    protected override void OnEnabled() => Write();

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (Stage.Input.Device == shown && RLM.LanguageIndex == language && Stage.Input.Layout.Version == layout) return;
        (shown, language, layout) = (Stage.Input.Device, RLM.LanguageIndex, Stage.Input.Layout.Version);
        Write();
        Object.Active = shown != InputDevice.Touch;
    }

    void Write()
    {
        bool isPad = Stage.Input.Device == InputDevice.Gamepad;
        if (keyboard != "") text.Text = isPad ? pad : KeySigns.Of(keyboard);
        frame.Sprite = isPad ? round : square;
    }
}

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
    int language;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (Stage.Input.Device == shown && RLM.LanguageIndex == language) return;
        (shown, language) = (Stage.Input.Device, RLM.LanguageIndex);
        // A few keys have names, such as the space bar.
        if (keyboard != "") text.Text = shown == InputDevice.Gamepad ? pad : RLM.Translate(keyboard);
        frame.Sprite = shown == InputDevice.Gamepad ? round : square;
        Object.Active = shown != InputDevice.Touch;
    }
}

namespace Kestrum;

/// <summary>Shows the key for something: square on a keyboard, round on a pad, and none with a touch screen.</summary>
public sealed class KeyHint : Component, IEveryFrame
{
    public string keyboard = "", pad = "";
    [Authored] Label text = null!;
    [Authored] Image frame = null!;
    [Authored] Sprite square = null!;
    [Authored] Sprite round = null!;

    InputDevice? shown;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (Stage.Input.Device == shown) return;
        shown = Stage.Input.Device;
        if (keyboard != "") text.Text = shown == InputDevice.Gamepad ? pad : keyboard;
        frame.Sprite = shown == InputDevice.Gamepad ? round : square;
        Object.Active = shown != InputDevice.Touch;
    }
}

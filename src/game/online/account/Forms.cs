namespace Kestrum;

static class Forms
{
    /// <summary>After the last field. Whoever writes with a pad has only put the letters away, and may want another button.</summary>
    public static void PressOrOffer(this MyButton button)
    {
        Stage stage = Stage.Current;
        if (stage.Input.Device == InputDevice.Keyboard) button.InvokeCurrentCallback();
        else stage.Interface.Focus.Take(button.Object.Get<Button>());
    }
}

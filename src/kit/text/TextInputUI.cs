namespace Kestrum;

/// <summary>Asks the player for a text. It leaves its parent when it is shown, so it needs a canvas of its own. Whoever goes back leaves what stood there.</summary>
[Needs<Back>]
public sealed class TextInputUI : Component
{
    public InputField inputField = null!;
    public MyButton? doneBtn;
    public Action<string>? callback;

    protected override void OnStarted()
    {
        inputField.Submitted.Add(Submit);
        inputField.Ended.Add(Submit);
        doneBtn?.AddMainCallback(() => Submit(inputField.Text));
        Object.Get<Back>()!.Pressed.Add(() => Submit(inputField.Text));
    }

    public void Show(Action<string> receiver)
    {
        callback = receiver;
        Object.SetParent(null, keepWorldPose: false);
        Object.Active = true;
        Stage.Interface.Focus.Take(inputField);
    }

    public void Submit(string val)
    {
        // Hiding it takes the focus away, which ends the input once more.
        if (!Object.Active) return;
        Object.Active = false;
        callback?.Invoke(val);
    }
}

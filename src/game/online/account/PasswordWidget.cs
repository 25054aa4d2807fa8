namespace Kestrum;

/// <summary>Asks for the password that counts now, and for the one that shall.</summary>
public sealed class PasswordWidget : Component
{
    public MyButton btnChange = null!;
    [Authored] InputField inputFieldOld = null!, inputFieldFresh = null!;

    public string Old => inputFieldOld.Text;
    public string Fresh => inputFieldFresh.Text;

    protected override void OnStarted()
    {
        inputFieldOld.Submitted.Add(_ => Stage.Interface.Focus.Take(inputFieldFresh));
        inputFieldFresh.Submitted.Add(_ => btnChange.PressOrOffer());
    }
}

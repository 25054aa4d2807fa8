namespace Kestrum;

/// <summary>Asks for address and password. What counts is what stands there, never what stood there before.</summary>
public sealed class EmailWidget : Component
{
    public MyButton btnSignIn = null!, btnSignUp = null!;
    [Authored] InputField inputFieldMail = null!, inputFieldPassword = null!;

    public string UserEmail => inputFieldMail.Text;
    public string UserPassword => inputFieldPassword.Text;

    /// <summary>For who has been here before.</summary>
    public void Propose(string email)
    {
        if (inputFieldMail.Text == "") inputFieldMail.SetQuietly(email);
    }

    protected override void OnStarted()
    {
        inputFieldMail.Submitted.Add(_ => Stage.Interface.Focus.Take(inputFieldPassword));
        inputFieldPassword.Submitted.Add(_ => btnSignIn.PressOrOffer());
    }
}

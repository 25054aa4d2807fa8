namespace Kestrum;

/// <summary>Asks for address and password. What counts is what stands there, never what stood there before.</summary>
public sealed class EmailWidget : Component
{
    public MyButton btnSignIn = null!, btnSignUp = null!;
    [Authored] InputField inputFieldMail = null!, inputFieldPassword = null!;

    /// <summary>Shows the letters of the password.</summary>
    [Authored] MyButton btnShow = null!;
    [Authored] Image eye = null!;
    [Authored] Sprite open = null!, closed = null!;

    public string UserEmail => inputFieldMail.Text;
    public string UserPassword => inputFieldPassword.Text;

    /// <summary>For who has been here before.</summary>
    public void Propose(string email)
    {
        if (inputFieldMail.Text == "") inputFieldMail.SetQuietly(email);
    }

    /// <summary>The password is gone as soon as nobody needs it any more.</summary>
    public void Clear()
    {
        inputFieldPassword.SetQuietly("");
        Hide(true);
    }

    protected override void OnStarted()
    {
        btnShow.AddMainCallback(() => Hide(!inputFieldPassword.IsSecret));
        inputFieldMail.Submitted.Add(_ => Stage.Interface.Focus.Take(inputFieldPassword));
        inputFieldPassword.Submitted.Add(_ =>
        {
            // Whoever writes with a pad has only put the letters away, and may want a new account.
            if (Stage.Input.Device == InputDevice.Keyboard) btnSignIn.InvokeCurrentCallback();
            else Stage.Interface.Focus.Take(btnSignIn.Object.Get<Button>());
        });
    }

    protected override void OnDisabled() => Clear();

    void Hide(bool isSecret)
    {
        inputFieldPassword.IsSecret = isSecret;
        eye.Sprite = isSecret ? open : closed;
    }
}

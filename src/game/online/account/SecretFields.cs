namespace Kestrum;

/// <summary>Passwords show when the player wants to see them, and are gone as soon as nobody needs them any more.</summary>
public sealed class SecretFields : Component
{
    [Authored] List<InputField> fields = [];
    [Authored] MyButton btnShow = null!;
    [Authored] Image eye = null!;
    [Authored] Sprite open = null!, closed = null!;

    protected override void OnStarted() => btnShow.AddMainCallback(() => Hide(!fields[0].IsSecret));

    protected override void OnDisabled()
    {
        foreach (InputField field in fields) field.SetQuietly("");
        Hide(true);
    }

    void Hide(bool isSecret)
    {
        foreach (InputField field in fields) field.IsSecret = isSecret;
        eye.Sprite = isSecret ? open : closed;
    }
}

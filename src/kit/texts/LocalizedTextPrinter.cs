namespace Kestrum;

/// <summary>Shows a text of the player's language on its label, and changes along with the language.</summary>
[Needs<Label>]
public sealed class LocalizedTextPrinter : Component, IChecked
{
    [MainField] public string? textIdOnAwake;

    Label? label;
    (string Id, string Replaced)? shown;

    public Label textView => label ??= Object.Get<Label>()!;

    public string TranslatePrintNow(string txtId)
    {
        (shown, textIdOnAwake) = (null, txtId); // it comes back as it was hidden
        return textView.Text = RLM.Translate(txtId);
    }

    public string TranslatePrintWithReplace(string txtId, string replaced)
    {
        shown = (txtId, replaced);
        return textView.Text = RLM.TranslateInsert(txtId, replaced);
    }

    public void ClearTextView()
    {
        shown = null;
        textView.Text = "";
    }

    protected override void OnEnabled()
    {
        RLM.OnUpdateAllTexts += OnUpdatedLanguage;
        OnUpdatedLanguage(RLM.LanguageIndex);
    }

    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= OnUpdatedLanguage;

    void OnUpdatedLanguage(int language)
    {
        if (!LocalizationsDB.IsReady) ClearTextView(); // the first screen is there before the texts
        else if (shown is { } text) TranslatePrintWithReplace(text.Id, text.Replaced);
        else if (textIdOnAwake != null) TranslatePrintNow(textIdOnAwake);
    }

    void IChecked.Check(Complaints complaints)
    {
        if (textIdOnAwake != null) RLM.CheckText(complaints, nameof(textIdOnAwake), textIdOnAwake);
    }
}

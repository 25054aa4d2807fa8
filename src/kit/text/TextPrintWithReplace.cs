namespace Kestrum;

/// <summary>A text with a value in it that changes along with the language.</summary>
[Needs<Label>]
public sealed class TextPrintWithReplace : Component
{
    [MainField] public string textIdOnAwake = "";
    public bool setTextOnAwake = true;

    /// <summary>Goes where the text says &lt;val&gt;.</summary>
    public string replaceWith = "";

    protected override void OnEnabled()
    {
        RLM.OnUpdateAllTexts += OnUpdatedLanguage;
        OnUpdatedLanguage(RLM.LanguageIndex);
    }

    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= OnUpdatedLanguage;

    public string TranslatePrintWithReplace(string txtId, string replaced) => Object.Get<Label>()!.Text = RLM.TranslateInsert(txtId, replaced);

    void OnUpdatedLanguage(int language)
    {
        if (setTextOnAwake) TranslatePrintWithReplace(textIdOnAwake, replaceWith);
    }
}

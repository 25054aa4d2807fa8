namespace Kestrum;

/// <summary>The name of a thing as a title: texts have it as it stands in the middle of a sentence.</summary>
public sealed class LookAtTextUI : Component
{
    [Authored] Label textView = null!;

    string? shown;

    public void ShowText(string id)
    {
        if (id == shown) return;
        shown = id;
        string text = RLM.Translate(id);
        textView.Text = text == "" ? "" : char.ToUpper(text[0]) + text[1..];
    }

    protected override void OnEnabled() => RLM.OnUpdateAllTexts += OnUpdatedLanguage;
    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= OnUpdatedLanguage;

    void OnUpdatedLanguage(int language) => shown = null;
}

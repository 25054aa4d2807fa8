namespace Kestrum;

/// <summary>The name of what the player looks at.</summary>
public sealed class LookAtTextUI : Component
{
    [Authored] Label textView = null!;

    string? shown, shownAs;

    /// <param name="namedAs">The key of a text with a place for the name, or nothing.</param>
    public void ShowText(string id, string namedAs = "")
    {
        if (id == shown && namedAs == shownAs) return;
        (shown, shownAs) = (id, namedAs);
        textView.Text = RLM.TranslateName(namedAs == "" ? id : RLM.TranslateInsert(namedAs, RLM.Translate(id)));
    }

    protected override void OnEnabled() => RLM.OnUpdateAllTexts += OnUpdatedLanguage;
    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= OnUpdatedLanguage;

    void OnUpdatedLanguage(int language) => shown = null;
}

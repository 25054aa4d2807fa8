namespace Kestrum;

/// <summary>The name of what the player looks at.</summary>
public sealed class LookAtTextUI : Component
{
    [Authored] Label textView = null!;

    string? shown;

    public void ShowText(string id)
    {
        if (id == shown) return;
        shown = id;
        textView.Text = RLM.TranslateName(id);
    }

    protected override void OnEnabled() => RLM.OnUpdateAllTexts += OnUpdatedLanguage;
    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= OnUpdatedLanguage;

    void OnUpdatedLanguage(int language) => shown = null;
}

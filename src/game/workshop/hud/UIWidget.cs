namespace Kestrum;

/// <summary>One value with its icon. What is empty says so in a word.</summary>
public sealed class UIWidget : Component
{
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    int shown = int.MinValue, language;

    public void ShowLiters(float amount, float volume, Color color) => Show((int)MathF.Round(amount * volume * 10), amount <= 0 ? null : "{1:0.0}\u00a0L", color);

    // Nearly full is not full.
    public void ShowPercent(float amount, Color color) => Show((int)(amount * 100), amount <= 0 ? null : "{0}\u00a0%", color);

    /// <summary>{0} is the value, {1} a tenth of it; without a format it is empty.</summary>
    public void Show(int value, string? format, Color color)
    {
        (icon.Color, text.Color) = (color, color);
        if (value == shown && language == RLM.LanguageIndex) return;
        (shown, language) = (value, RLM.LanguageIndex);
        text.Text = format == null ? RLM.Translate("tank_empty") : string.Format(RLM.Culture, format, value, value / 10f);
    }
}

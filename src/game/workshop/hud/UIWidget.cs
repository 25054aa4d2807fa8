namespace Kestrum;

/// <summary>One value with its icon. What is empty says so in a word.</summary>
public sealed class UIWidget : Component
{
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    const int Empty = -1;

    int shown = int.MinValue, language;

    public void ShowLiters(float amount, float volume, Color color) => Show((int)MathF.Round(amount * volume * 10), amount <= 0 ? null : "{1:0.0}\u00a0L", color);

    public void ShowPercent(float amount, Color color) => Show((int)MathF.Round(amount * 100), amount <= 0 ? null : "{0}\u00a0%", color);

    /// <summary>Nearly charged is not charged.</summary>
    public void ShowFullPercent(float amount, Color color) => Show((int)(amount * 100), amount <= 0 ? null : "{0}\u00a0%", color);

    /// <summary>{0} is the value, {1} a tenth of it; without a format it is empty.</summary>
    public void Show(int value, string? format, Color color)
    {
        (icon.Color, text.Color) = (color, color);
        if (format == null) value = Empty; // nearly empty is 0, too
        if (value == shown && language == RLM.LanguageIndex) return;
        (shown, language) = (value, RLM.LanguageIndex);
        text.Text = format == null ? RLM.Translate("tank_empty") : string.Format(RLM.Culture, format, value, value / 10f);
    }
}

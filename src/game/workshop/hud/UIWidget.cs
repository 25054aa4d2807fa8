/*
 * Puts one reading on a label and colors it together with its icon. The public methods reduce an
 * amount to a rounded number or an infinite marker, and the private Show rewrites the text only
 * when that number or the language has changed.
 */
namespace Kestrum;

/// <summary>One value with its icon. What is empty says so in a word.</summary>
public sealed class UIWidget : Component
{
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    /// <summary>
    /// Infinities equal themselves and no finite reading, so they pass through the same comparison
    /// as numbers.
    /// </summary>
    const float Empty = float.NegativeInfinity, Missing = float.PositiveInfinity;

    /// <summary>
    /// NaN equals nothing, so the first call writes its text.
    /// </summary>
    float shown = float.NaN;
    int language;

    public void ShowLiters(float amount, float volume, Color color) => Show("unit_liters", amount <= 0 ? Empty : MathF.Round(amount * volume, 1), "0.0", color);

    /// <summary>
    /// 0.004 rounds to 0 and prints as a number; only zero or less gets the word.
    /// </summary>
    public void ShowPercent(float amount, Color color) => Show("unit_percent", amount <= 0 ? Empty : MathF.Round(amount * 100), "0", color);

    /// <summary>Nearly charged is not charged.</summary>
    public void ShowFullPercent(float amount, Color color) => Show("unit_percent", amount <= 0 ? Empty : (int)(amount * 100), "0", color);

    /// <summary>What should have it is not on the car.</summary>
    public void ShowMissing(Color color) => Show("", Missing, "", color);

    public void ShowDegrees(float celsius, Color color) => Show("unit_degrees", MathF.Round(celsius), "0", color);

    void Show(string unit, float value, string format, Color color)
    {
        (icon.Color, text.Color) = (color, color);
        if (value == shown && language == RLM.LanguageIndex) return;
        (shown, language) = (value, RLM.LanguageIndex);
        text.Text = value == Missing ? "–" : value == Empty ? RLM.Translate("tank_empty") : RLM.TranslateInsert(unit, value.ToString(format, RLM.Culture));
    }
}

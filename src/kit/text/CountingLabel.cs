/*
 * Moves the shown number towards a target in real time and writes it as the player's language
 * does. CountTo sets the way, EveryFrame walks it, and a change of language writes the same number
 * again.
 */
namespace Kestrum;

/// <summary>A number that counts to its new value, so that the player sees what he gained.</summary>
[Needs<Label>]
public sealed class CountingLabel : Component, IEveryFrame
{
    [Authored] float seconds = 0.8f;

    /// <summary>With {0} for the number.</summary>
    [Authored] string format = "{0:N0}";

    /// <summary>
    /// NaN until the first value: nothing is written, and CountTo shows its number at once.
    /// </summary>
    double from, to, shown = double.NaN;
    float elapsed;

    public void SetNow(double value)
    {
        (from, to, elapsed) = (value, value, seconds);
        Show(value);
    }

    public void CountTo(double value)
    {
        // Starts from what is seen: showing 60 on the way to 100, a new 200 counts from 60.
        if (double.IsNaN(shown)) SetNow(value);
        else (from, to, elapsed) = (shown, value, 0);
    }

    protected override void OnEnabled()
    {
        RLM.OnUpdateAllTexts += Write;
        Write(RLM.LanguageIndex);
    }

    protected override void OnDisabled() => RLM.OnUpdateAllTexts -= Write;

    void IEveryFrame.EveryFrame(float frame)
    {
        if (elapsed >= seconds || double.IsNaN(shown)) return;
        elapsed += Stage.Clock.RealFrameSeconds;
        // Whole numbers on the way, the exact target at the end.
        Show(elapsed >= seconds ? to : Math.Truncate(from + (to - from) * Ease.OutCubic.At(elapsed / seconds)));
    }

    void Show(double value)
    {
        if (value == shown) return;
        shown = value;
        Write(RLM.LanguageIndex);
    }

    void Write(int language)
    {
        if (!double.IsNaN(shown)) Object.Get<Label>()!.Text = string.Format(RLM.Culture, format, shown);
    }
}

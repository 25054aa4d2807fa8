namespace Kestrum;

/// <summary>A word that appears and fades, such as how well the gears were shifted.</summary>
[Needs<LocalizedTextPrinter>]
public sealed class FadingText : Component, IEveryFrame
{
    [Authored] float fadeTime = 1;

    Label? label;

    public void PrintLocalizedAndFade(string txtId)
    {
        Object.Get<LocalizedTextPrinter>()!.TranslatePrintNow(txtId);
        MiscUtils.SetAlpha(Text, 1);
        Text.Enabled = Enabled = true;
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (!Text.Enabled) return;
        MiscUtils.SetAlpha(Text, Text.Color.A - seconds / fadeTime);
        if (Text.Color.A <= 0) Text.Enabled = false;
    }

    Label Text => label ??= Object.Get<Label>()!;
}

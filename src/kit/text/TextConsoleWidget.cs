namespace Kestrum;

/// <summary>Shows a text for a while.</summary>
[Needs<Label>]
public class TextConsoleWidget : Component
{
    [Authored] float showingDuration = 10;

    Label? label;
    Routine? textRoutine;
    bool isCleared;

    protected override void OnCreated() => Label.Text = "";

    public virtual void HideText()
    {
        Label.Text = "";
        textRoutine?.Stop();
    }

    /// <summary>Leaves a text standing that was shown for good.</summary>
    public virtual void Clear()
    {
        if (isCleared) return;
        isCleared = true;
        Label.Text = "";
    }

    public virtual void ShowText(string txtId)
    {
        isCleared = false;
        Label.Text = txtId;
        textRoutine?.Stop();
        textRoutine = StartRoutine(HideLater());
    }

    /// <summary>For good, unless one that was shown for a while is still counting.</summary>
    public virtual void ShowTextRaw(string txt)
    {
        isCleared = true;
        Label.Enabled = true;
        Label.Text = txt;
    }

    Label Label => label ??= Object.Get<Label>()!;

    IEnumerator<Wait> HideLater()
    {
        yield return Wait.Seconds(showingDuration);
        HideText();
    }
}

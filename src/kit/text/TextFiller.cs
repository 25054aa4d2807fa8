namespace Kestrum;

/// <summary>Types a message letter by letter. All of it has its place from the start, so nothing jumps while it appears.</summary>
[Needs<Label>]
public sealed class TextFiller : Component
{
    [Authored] float defaultDelay = 0.02f;

    /// <summary>In seconds.</summary>
    const float Afterwards = 0.2f;

    Label? label;
    Routine? filling;

    public string Msg { get; private set; } = "";

    /// <summary>An empty message calls nobody.</summary>
    public void AnimateText(string msg, Action? callback) => AnimateText(msg, callback, 0);

    /// <summary>Empties itself so long after the last letter; never with a duration of 0.</summary>
    public void AnimateText(string msg, Action? callback, float displayDuration)
    {
        Object.Active = true;
        StopFilling();
        SimplePrint(Msg = msg);
        if (msg != "") filling = StartRoutine(AnimateWithDuration(callback, displayDuration));
    }

    /// <summary>From the middle to both ends.</summary>
    public void AnimateTextFromCenter(string msg)
    {
        StopFilling();
        SimplePrint(Msg = msg);
        if (msg != "") filling = StartRoutine(AnimatingFromCenter());
    }

    /// <summary>Leaves it as it is.</summary>
    public void StopFilling() => filling?.Stop();

    public void StopAndPrintFull() => StopAndPrintFull(Msg);

    public void StopAndPrintFull(string msg)
    {
        StopFilling();
        SimplePrint(Msg = msg);
    }

    /// <summary>While it is being typed, the typing goes on in the new text.</summary>
    public void SetText(string msg)
    {
        Msg = msg;
        if (filling is { IsRunning: true }) Label.Text = msg;
        else SimplePrint(msg);
    }

    /// <summary>Shows it at once and keeps the stored message.</summary>
    public void SimplePrint(string msg)
    {
        Label.Text = msg;
        Label.VisibleLetters = int.MaxValue;
    }

    /// <summary>As "#FFFFFFFF".</summary>
    public void SetTextColor(string color)
    {
        if (Color.TryParse(color, out Color parsed)) Label.Color = parsed;
        else Clog.LogError($"[TextFiller] '{color}' is no colour");
    }

    Label Label => label ??= Object.Get<Label>()!;

    IEnumerator<Wait> AnimateWithDuration(Action? callback, float duration)
    {
        Label.Enabled = true;
        for (float elapsed = 0; elapsed < Label.LetterCount * defaultDelay; elapsed += Stage.Clock.FrameSeconds)
        {
            Label.VisibleLetters = (int)(elapsed / defaultDelay) + 1;
            yield return Wait.Frame;
        }
        Label.VisibleLetters = int.MaxValue;
        // Whoever presses a key as the last letter comes wanted to see it, not to go on.
        yield return Wait.Seconds(Afterwards);
        callback?.Invoke();
        if (duration <= 0) yield break;

        yield return Wait.Seconds(duration);
        Label.Text = "";
        Label.Enabled = false;
    }

    IEnumerator<Wait> AnimatingFromCenter()
    {
        const string hidden = "<color=#FFFFFF00>";
        for (int side = Msg.Length / 2; side > 0; side--)
        {
            Label.Text = $"{hidden}{Msg[..side]}</color>{Msg[side..^side]}{hidden}{Msg[^side..]}</color>";
            yield return Wait.Seconds(defaultDelay);
        }
        Label.Text = Msg;
    }
}

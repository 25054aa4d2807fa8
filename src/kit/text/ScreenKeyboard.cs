namespace Kestrum;

/// <summary>
/// Writes for players who have no keyboard at hand. It opens by itself over any screen as soon as one of its text fields is
/// chosen with a pad or a finger, and closes when somebody does type.
/// </summary>
public sealed class ScreenKeyboard : Component, IEveryFrame
{
    const float RepeatsAfter = 0.4f, RepeatsEvery = 0.07f;

    [Authored] SceneObject panel = null!;
    [Authored] Label written = null!, morePages = null!;
    [Authored] Button shift = null!, more = null!, space = null!, done = null!, behind = null!;
    [Authored] ProperButton erase = null!;
    [Authored] Template key = null!;

    /// <summary>From the top down.</summary>
    [Authored] List<SceneObject> rows = [];

    /// <summary>The letters that the player's language needs most, as the key of a text: a row of keys for each word, and more pages when there are more words than rows.</summary>
    [Authored] string letters = "";

    /// <summary>What else can be written, in the same way.</summary>
    [Authored] List<string> pages = [];

    readonly List<List<(Button Button, Label Label)>> keys = [];
    InputField? writesFor;
    int page;
    bool isLarge;
    float untilErased;

    public bool IsOpen => writesFor != null;

    protected override void OnCreated()
    {
        panel.Active = false;
        foreach (SceneObject _ in rows) keys.Add([]);
        Stage.Interface.LendsKeyboard = TryOpen;
        shift.Clicked.Add(() => Show(page, !isLarge));
        more.Clicked.Add(() => Show((page + 1) % AllPages.Count, isLarge));
        space.Clicked.Add(() => Write(" "));
        erase.OnDown += Erase;
        erase.Object.Get<Shortcut>()!.Pressed.Add(Erase);
        done.Clicked.Add(() => Close(isDone: true));
        behind.Clicked.Add(() => Close(isDone: false));
    }

    protected override void OnDestroyed() => Stage.Interface.LendsKeyboard = null;

    bool TryOpen(InputField chosen)
    {
        if (Stage.Input.Device == InputDevice.Keyboard) return false;
        writesFor = chosen;
        chosen.IsLent = true;
        panel.Active = true;
        // Names begin with a large letter, but hardly a Korean one with the second letter of a key.
        Show(0, large: chosen is { Text: "", IsSecret: false } && RLM.Language != ELanguage.Korean);
        Stage.Interface.Focus.Take(keys[1][0].Button);
        return true;
    }

    /// <summary>What was written stays in any case; only who is done says so to the screen.</summary>
    public void Close(bool isDone)
    {
        if (writesFor is not { } chosen) return;
        writesFor = null;
        panel.Active = false;
        chosen.IsLent = false;
        if (!chosen.IsAlive() || !chosen.IsRunning) return;
        Stage.Interface.Focus.Take(chosen);
        if (isDone) chosen.Submitted.Send(chosen.Text);
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (writesFor == null) return;
        if (!writesFor.IsAlive() || !writesFor.IsRunning) Close(isDone: false);
        else if (Stage.Input.Text.Count > 0)
        {
            foreach (char letter in Stage.Input.Text) writesFor.Write(writesFor.Text + letter);
            Close(isDone: false);
        }
        else if (erase.IsDown && (untilErased -= Stage.Clock.RealFrameSeconds) <= 0)
        {
            Erase();
            untilErased = RepeatsEvery;
        }
    }

    void Show(int shown, bool large)
    {
        (page, isLarge) = (shown, large);
        List<string[]> all = AllPages;
        string[] words = all[shown];
        for (int row = 0; row < rows.Count; row++) Show(row, row < words.Length ? words[row] : "");
        shift.Interactable = Array.Exists(words, static word => word.Any(TypedLetters.HasLarge));
        shift.Chosen = isLarge;
        morePages.Text = all[(shown + 1) % all.Count][1][..3];
        ShowText();
    }

    List<string[]> AllPages => [.. RLM.Translate(letters).Split(' ').Chunk(rows.Count), .. pages.Select(static page => page.Split(' '))];

    void Show(int row, string signs)
    {
        List<(Button Button, Label Label)> made = keys[row];
        while (made.Count < signs.Length) made.Add(NewKey(rows[row]));
        for (int i = 0; i < made.Count; i++)
        {
            made[i].Button.Object.Active = i < signs.Length;
            if (i < signs.Length) made[i].Label.Text = (isLarge ? TypedLetters.Large(signs[i]) : signs[i]).ToString();
        }
    }

    (Button, Label) NewKey(SceneObject row)
    {
        SceneObject made = key.Spawn(row);
        (Button button, Label label) = (made.Get<Button>()!, made.GetInTree<Label>()!);
        label.HasTags = false;
        button.Clicked.Add(() => Write(label.Text));
        return (button, label);
    }

    void Write(string sign)
    {
        writesFor?.Write(TypedLetters.Add(writesFor.Text, sign));
        // Names begin with one large letter.
        if (isLarge && sign != " ") Show(page, large: false);
        else ShowText();
    }

    void Erase()
    {
        untilErased = RepeatsAfter;
        if (writesFor is not { Text: not "" } chosen) return;
        chosen.Write(TypedLetters.Erase(chosen.Text));
        ShowText();
    }

    // The field itself may lie below the keys. A line for the cursor would be a letter in Urdu.
    void ShowText() => written.Text = writesFor == null ? "" : Label.Plain(writesFor.IsSecret ? new string('•', writesFor.Text.Length) : writesFor.Text) + "<color=paint>_</color>";
}

/*
 * Runs the cheat menu: Fill builds a CheatGroup per subject once, and one more for the choices of
 * a single command. Each change of the line goes through Show, which filters either the subjects
 * or the choices. Clicks and submitted lines end in DoAndTell, which awaits the command, writes
 * the answer and refreshes the switches. Open and Close also decide whether input belongs to the
 * screens.
 */
namespace Kestrum;

/// <summary>
/// All <see cref="Cheats"/> over every scene, to click or to type. While it is open the game goes on, but hears nothing of
/// keys and mouse.
/// </summary>
public sealed class CheatUI : Component, IEveryFrame
{
    const string TemplatePath = "ui/ui_cheating";

    public SceneObject openedObject = null!, closedObject = null!;

    /// <summary>Filters what is shown, and takes whole commands: "energy 10".</summary>
    public InputField line = null!;
    public ScrollView list = null!;
    public Label answer = null!;
    public Color refused, done;
    public Template group = null!, button = null!, toggle = null!;

    readonly List<CheatGroup> groups = [];
    CheatGroup? choicesGroup;
    /// <summary>
    /// The command whose choices fill choicesGroup; null while the commands themselves are listed.
    /// </summary>
    Cheat? asked;

    public static CheatUI? Self { get; private set; }

    /// <summary>Null when there is no screen for it.</summary>
    public static CheatUI? SpawnIfNot()
    {
        if (Self.IsAlive()) return Self;
        CheatUI made = Stage.Current.Content.Template(TemplatePath).Spawn<CheatUI>()!;
        Stage.Current.Scenes.Keep(made.Object);
        return Self = made;
    }

    public void ToggleOpenClose()
    {
        if (openedObject.Active) Close();
        else Open();
    }

    public void Open()
    {
        // Has to precede Show, which needs choicesGroup.
        if (groups.Count == 0) Fill();
        answer.Text = "";
        line.SetQuietly("");
        Show("");
        (openedObject.Active, closedObject.Active, Stage.Input.IsForScreens) = (true, false, true);
    }

    public void Close() => (openedObject.Active, closedObject.Active, Stage.Input.IsForScreens) = (false, true, false);

    /// <summary>From the choices to the commands, and from these back to the game.</summary>
    public void GoBack()
    {
        if (line.Text == "") Close();
        else line.Text = "";
    }

    public void EveryFrame(float seconds)
    {
        if (Stage.Input.WasPressed(Key.F1)) ToggleOpenClose();
    }

    protected override void OnCreated()
    {
        line.Changed.Add(Show);
        line.Submitted.Add(Submit);
    }

    /// <summary>
    /// Gives the input back to the game even when the menu is destroyed while open.
    /// </summary>
    protected override void OnDestroyed() => Stage.Input.IsForScreens = false;

    void Fill()
    {
        foreach (IGrouping<string, Cheat> room in Cheats.All.GroupBy(static cheat => cheat.Group))
        {
            CheatGroup made = AddGroup(room.Key);
            groups.Add(made);
            foreach (Cheat cheat in room) made.Add(cheat.IsSwitch ? toggle : button, Written(cheat), cheat.Icon, () => Press(cheat), cheat);
        }
        choicesGroup = AddGroup("");
    }

    CheatGroup AddGroup(string name)
    {
        CheatGroup made = group.Spawn<CheatGroup>(list.Content.Object)!;
        made.heading.Text = name;
        return made;
    }

    /// <summary>
    /// With the name "energy" and the usual value "10" this gives "Energy" and a tinted "10"; an
    /// open command gets "Energy …" instead.
    /// </summary>
    static string Written(Cheat cheat)
    {
        string name = char.ToUpperInvariant(cheat.Name[0]) + cheat.Name[1..];
        return cheat.IsOpen ? $"{name} …" : cheat.Usual == "" ? name : $"{name} <color=mist>{cheat.Usual}</color>";
    }

    /// <summary>What fits to the text, or what can follow it.</summary>
    void Show(string text)
    {
        text = text.TrimStart();
        // The space after the name counts: "energy" still searches the commands, "energy " asks
        // for its choices. Where one name begins another, the longest match wins. Without a match
        // MaxBy gives null.
        Cheat? now = Cheats.All.Where(cheat => text.StartsWith($"{cheat.Name} ", StringComparison.OrdinalIgnoreCase) && cheat.Choices.Count > 0).MaxBy(static cheat => cheat.Name.Length);
        // Choices are rebuilt only when the command changes; further typing just filters them.
        if (now != asked) Offer(now);
        // Skips the name and its space: for "energy 10" that is 6 + 1 characters, which leaves
        // "10".
        string sought = now == null ? text : text[(now.Name.Length + 1)..];
        // Either the subjects or the choices get null, so the two are not shown together.
        foreach (CheatGroup each in groups) each.Filter(now == null ? sought : null);
        choicesGroup!.Filter(now == null ? null : sought);
        list.Offset = default;
    }

    void Offer(Cheat? cheat)
    {
        asked = cheat;
        choicesGroup!.Clear();
        if (cheat == null) return;
        choicesGroup.heading.Text = Written(cheat);
        foreach (string choice in cheat.Choices) choicesGroup.Add(button, choice, cheat.Icon, () => Do($"{cheat.Name} {choice}"));
    }

    void Press(Cheat cheat)
    {
        if (!cheat.IsOpen)
        {
            Do(cheat.Name);
            return;
        }
        // The trailing space is what makes Show turn to the choices, if the command has any.
        line.Text = $"{cheat.Name} ";
        Stage.Interface.Focus.Take(line);
    }

    /// <summary>A whole command, or the beginning of the first one in the list.</summary>
    void Submit(string text)
    {
        CheatCell? first = groups.Append(choicesGroup!).SelectMany(static group => group.Shown).FirstOrDefault();
        // Among the commands, a known name at the beginning is enough. Among the choices, the text
        // must end with one of them, so "energy 1" presses the first visible cell, perhaps "10",
        // while "energy 10" runs as typed.
        bool isWhole = asked == null ? Cheats.Knows(text) : asked.Choices.Any(choice => text.EndsWith($" {choice}", StringComparison.OrdinalIgnoreCase));
        if (first != null && !isWhole) first.Press();
        else if (text != "") Do(text);
    }

    void Do(string text) => Stage.Tasks.Forget(DoAndTell(text));

    async Task DoAndTell(string text)
    {
        string told;
        Color color = refused;
        try
        {
            told = await Cheats.Do(text) ?? text;
            color = done;
            // The menu may have been destroyed during the await, so it is checked here and again
            // before the answer is written.
            if (this.IsAlive()) line.Text = "";
        }
        catch (DemoFailure refusal)
        {
            told = refusal.Message;
        }
        catch (Exception trouble)
        {
            Clog.LogException(trouble);
            told = trouble.Message;
        }
        if (!this.IsAlive()) return;
        (answer.Text, answer.Color) = (Label.Plain(told), color);
        // Runs after failures too: a click has already flipped its toggle, and this sets it back
        // to what the cheat reports.
        foreach (CheatGroup each in groups) each.ShowSwitches();
    }
}

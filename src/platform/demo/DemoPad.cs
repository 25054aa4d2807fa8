/*
 * Turns the wish to press a thing into keys held down on the stage's input. A key that stands for
 * the button is pressed directly; otherwise the cross moves the focus, one press at a time, until
 * it rests on the control, and South presses that. Each step is a coroutine, so the focus is read
 * anew after every press.
 */
namespace Kestrum.Platform;

/// <summary>How somebody with nothing but a pad gets to a button of a screen: from one to the next, or by the key that stands on it.</summary>
static class DemoPad
{
    const int MostPresses = 60;

    /// <summary>
    /// Array.Find gives a default pair for a way that is not listed, so a missing one would press a
    /// wrong key without any error.
    /// </summary>
    static readonly (InterfaceKey Way, Key Button)[] cross =
        [(InterfaceKey.Up, Key.CrossUp), (InterfaceKey.Down, Key.CrossDown), (InterfaceKey.Left, Key.CrossLeft), (InterfaceKey.Right, Key.CrossRight)];

    static readonly Dictionary<InterfaceKey, Key> shortcuts = new()
    {
        [InterfaceKey.Second] = Key.North, [InterfaceKey.Done] = Key.Start, [InterfaceKey.PreviousTab] = Key.LeftBumper, [InterfaceKey.NextTab] = Key.RightBumper,
    };

    static Focus Focus => Stage.Current.Interface.Focus;

    public static IEnumerator<Wait> Press(SceneObject thing)
    {
        while (!Focus.Hears) yield return Wait.Frame; // he looks first what it is
        if (ButtonOf(thing) is { } button) yield return Wait.For(Press(button));
        else
        {
            yield return Wait.For(GoTo(thing));
            yield return Wait.For(Press(Key.South));
        }
    }

    static Key? ButtonOf(SceneObject thing)
    {
        // A shortcut without an entry in the table falls through to the test for the way back.
        if (thing.GetInTree<Shortcut>() is { } shortcut && shortcuts.TryGetValue(shortcut.Key, out Key button)) return button;
        return (thing.GetUpwards<Button>() ?? thing.GetInTree<Button>()) is { } one && one == InterfaceVerbs.WayBack ? Key.East : null;
    }

    static IEnumerator<Wait> GoTo(SceneObject thing)
    {
        Control goal = thing.GetUpwards<Control>() ?? thing.GetInTree<Control>() ?? throw new DemoFailure($"'{thing.Path}' is nothing that a pad could press");
        // Kept per control: if Right leaves the focus on a slider, only that pair is ruled out,
        // and Right still counts elsewhere.
        HashSet<(Control?, InterfaceKey)> stubborn = [];
        for (int i = 0; Focus.Control != goal; i++)
        {
            Control? before = Focus.Control;
            // The goal is tested first, so a 60th press that arrives still succeeds.
            if (i == MostPresses || Focus.WayTo(goal, stubborn) is not { } way) throw new DemoFailure($"with a pad there is no way from '{before?.Object.Path}' to '{thing.Path}'");
            yield return Wait.For(Press(Array.Find(cross, one => one.Way == way).Button));
            // A slider keeps them for itself.
            if (Focus.Control == before) stubborn.Add((before, way));
        }
    }

    static IEnumerator<Wait> Press(Key button)
    {
        const float Short = 0.05f;
        Stage.Current.Input.Hold(button, true);
        yield return Wait.RealSeconds(Short);
        Stage.Current.Input.Hold(button, false);
        // Keeps two presses of one key apart, and lets the focus move before GoTo compares it. One
        // press takes about 0.1 seconds.
        yield return Wait.RealSeconds(Short);
    }
}

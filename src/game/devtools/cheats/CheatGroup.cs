/*
 * Holds the cells of one heading and decides which are visible. Filter sets the cells first and
 * derives the group and its two containers from them; Shown reads the same flags, so a search and
 * a submitted line agree.
 */
namespace Kestrum;

/// <summary>The commands of one subject, below its name.</summary>
public sealed class CheatGroup : Component
{
    public Label heading = null!;
    public SceneObject buttons = null!, switches = null!;

    readonly List<CheatCell> cells = [];

    public IEnumerable<CheatCell> Shown => Object.Active ? cells.Where(static cell => cell.Object.Active) : [];

    public void Add(Template template, string written, string icon, Action act, Cheat? cheat = null)
    {
        CheatCell cell = template.Spawn<CheatCell>(cheat is { IsSwitch: true } ? switches : buttons)!;
        cell.Init(written, icon, act, cheat);
        cells.Add(cell);
    }

    /// <summary>Leaves only what has the text in it; null hides all.</summary>
    public void Filter(string? sought)
    {
        // A match in the heading keeps the whole group, and an empty text, contained in every
        // string, shows all cells.
        foreach (CheatCell cell in cells)
            cell.Object.Active = sought != null && (cell.text.Text.Contains(sought, StringComparison.OrdinalIgnoreCase) || heading.Text.Contains(sought, StringComparison.OrdinalIgnoreCase));
        // Comes after the loop, since it reads the flags set there; a group without cells hides
        // itself.
        Object.Active = cells.Exists(static cell => cell.Object.Active);
        buttons.Active = cells.Exists(static cell => cell is { Object.Active: true, Cheat: not { IsSwitch: true } });
        switches.Active = cells.Exists(static cell => cell is { Object.Active: true, Cheat.IsSwitch: true });
    }

    public void ShowSwitches()
    {
        foreach (CheatCell cell in cells) cell.ShowSwitch();
    }

    public void Clear()
    {
        foreach (CheatCell cell in cells) cell.Object.Destroy();
        cells.Clear();
    }
}

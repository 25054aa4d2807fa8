/*
 * Shows or hides the cells of one tab together, and switches the look of its button too when
 * asked.
 */
namespace Kestrum;

/// <summary>The cells that belong to one tab, by their ids.</summary>
public sealed class Category<TCell>(CategoryButton btn, int count) where TCell : Component
{
    public readonly CategoryButton btn = btn;
    public readonly Dictionary<string, TCell> cells = new(count);

    public bool IsActive { get; set; }
    public int Count => cells.Count;

    public void Add(string id, TCell cell)
    {
        // A cell added later takes the state last set for the others, hidden until then.
        cell.Object.Active = IsActive;
        cells.Add(id, cell);
    }

    public void SetCells(bool active)
    {
        IsActive = active;
        foreach (TCell cell in cells.Values) cell.Object.Active = active;
    }

    public void SetCellsAndButton(bool active)
    {
        SetCells(active);
        if (active) btn.SetSelectedMode(animated: true);
        else btn.SetNormalMode(animated: true);
    }

    /// <summary>
    /// Only forgets the cells; they keep their state in the scene.
    /// </summary>
    public void Clear() => cells.Clear();
}

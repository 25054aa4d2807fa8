/*
 * Init binds each filter button to its index and the opening button to Show, then marks the
 * current filter and hides them all. A click on a filter stores its index, moves the mark and
 * hides the filters before listeners are told.
 */
namespace Kestrum;

/// <summary>One button for each filter; they show only while the player chooses.</summary>
public sealed class FilterSelector : Component
{
    [Authored] MyButton openBtn = null!;
    [Authored] List<MyButton> filters = [];

    public int currentOptionIndex;

    public event Action<int>? OnNewSelected;

    /// <summary>Once, by its owner.</summary>
    public void Init()
    {
        for (int i = 0; i < filters.Count; i++)
        {
            // A copy for each pass, since the lambdas would otherwise share i, which ends at
            // filters.Count.
            int option = i;
            filters[i].AddMainCallback(() => Choose(option));
        }
        openBtn.AddMainCallback(Show);
        UpdateCurrent();
        Close();
    }

    public void Show() => SetShown(true);
    public void Close() => SetShown(false);

    public void UpdateCurrent()
    {
        for (int i = 0; i < filters.Count; i++) filters[i].SetChosen(i == currentOptionIndex);
    }

    void Choose(int option)
    {
        currentOptionIndex = option;
        UpdateCurrent();
        Close();
        OnNewSelected?.Invoke(option);
    }

    void SetShown(bool shown)
    {
        foreach (MyButton filter in filters) filter.Object.Active = shown;
    }
}

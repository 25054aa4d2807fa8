namespace Kestrum;

/// <summary>A list of pooled cells, of which one is the current one. A screen keeps it as a field and calls <see cref="OnDisable"/> when it closes.</summary>
[Authored]
public sealed class OptionsPickUI<TCell> where TCell : class, ISelectableCell, IPoolItem
{
    /// <summary>Of the current cell.</summary>
    public float scaleUp = 1.15f, scaleTime = 0.25f;

    /// <summary>A click on the current cell leaves none.</summary>
    public bool allowDeselect;

    [Authored] bool scaleSelected = true;
    [Authored] List<Pool> pools = [];

    /// <summary>A selectable cell became the current one, or the current one was given up.</summary>
    public event Action? OnSelectedNew;
    public event Action? OnClickedUnSelectable;

    /// <summary>In the order in which they are shown.</summary>
    [NotAuthored] public List<TCell> allOptions { get; } = new(10);
    [NotAuthored] public ISelectableCell? currentSelected { get; private set; }
    [NotAuthored] public ISelectableCell? lastClicked { get; private set; }

    public void InitMain(int count)
    {
        allOptions.Clear();
        for (int i = 0; i < count; i++) AddOneCell(0);
    }

    /// <summary>Makes the cells ahead of their use.</summary>
    public void PreAlloc(int totalCount)
    {
        allOptions.Clear();
        allOptions.EnsureCapacity(totalCount);
        foreach (Pool pool in pools) pool.Init();
    }

    public TCell AddOneCell(int poolInd)
    {
        var cell = (TCell)pools[poolInd].GetOne();
        MiscUtils.SafeAdd(allOptions, cell); // it may be one that was hidden before
        cell.SetChildIndex(int.MaxValue); // pools hand out the last one first
        cell.OnSelected -= OnSelected;
        cell.OnSelected += OnSelected;
        cell.SetInteractable(true);
        return cell;
    }

    /// <summary>Gives it back to its pool; its place in the list stays.</summary>
    public void HideCell(TCell cell)
    {
        cell.OnSelected -= OnSelected;
        foreach (Pool pool in pools) pool.ReturnIfMatchingId(cell);
    }

    public void SortChildren()
    {
        for (int i = 0; i < allOptions.Count; i++) allOptions[i].SetChildIndex(i);
    }

    /// <summary>As if the player had clicked it.</summary>
    public void Select(TCell cell) => OnSelected(cell);

    public void Select(string id)
    {
        if (allOptions.Find(cell => cell.ID == id) is { } found) OnSelected(found);
    }

    /// <summary>Without telling anybody.</summary>
    public void SetSelected(ISelectableCell cell) => Pick(cell);

    /// <summary>Forgets the current one and leaves its look alone.</summary>
    public void NullSelected() => currentSelected = null;

    public void OnDisable()
    {
        foreach (TCell cell in allOptions) HideCell(cell);
        allOptions.Clear();
        currentSelected = null;
    }

    void OnSelected(ISelectableCell cell)
    {
        if (!Pick(cell)) return;
        if (currentSelected == null || cell.IsSelectable) OnSelectedNew?.Invoke();
        else OnClickedUnSelectable?.Invoke();
    }

    /// <summary>False when nothing has changed.</summary>
    bool Pick(ISelectableCell cell)
    {
        lastClicked = cell;
        if (cell == currentSelected && !allowDeselect) return false;

        ISelectableCell? before = currentSelected;
        currentSelected = cell == before ? null : cell;
        if (before != null) Show(before, false);
        if (currentSelected != null) Show(currentSelected, true);
        return true;
    }

    void Show(ISelectableCell cell, bool isCurrent)
    {
        cell.Highlight(isCurrent);
        if (scaleSelected) cell.Scale(isCurrent ? scaleUp : 1, scaleTime);
    }
}

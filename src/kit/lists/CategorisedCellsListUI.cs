namespace Kestrum;

/// <summary>A list with tabs, of which it shows one category at a time. What is in a category, the list of each screen knows.</summary>
public abstract class CategorisedCellsListUI<T> : Component where T : Component, IPoolItem
{
    /// <summary>Between these, next and previous go round.</summary>
    public int minCategoryIndex, maxCategoryIndex = 2;
    public List<CategoryButton> categoryButtons = [];
    [Authored] protected Pool pool = new();

    /// <summary>The cells shown now.</summary>
    protected readonly List<T> objects = new(10);
    protected readonly Dictionary<int, Category<T>> cellsByCategory = new(10);

    /// <summary>-1 before the first one.</summary>
    protected int currentCategoryIndex = -1;
    protected CategoryButton? currentCategoryButton;

    public virtual void Sort()
    {
        MiscUtils.RemoveNulls(categoryButtons);
        categoryButtons.Sort(static (a, b) => a.category.CompareTo(b.category));
    }

    protected override void OnEnabled()
    {
        maxCategoryIndex = Math.Min(maxCategoryIndex, categoryButtons.Count - 1);
        minCategoryIndex = Math.Max(minCategoryIndex, 0);
        foreach (CategoryButton button in categoryButtons) button.OnClicked += OnCategory;
    }

    protected override void OnDisabled()
    {
        currentCategoryButton?.SetNormalMode(animated: false);
        currentCategoryButton = null;
        ClearPool();
        foreach (CategoryButton button in categoryButtons) button.OnClicked -= OnCategory;
        cellsByCategory.Clear();
    }

    public virtual void OnCategory(CategoryButton btn)
    {
        if (btn != currentCategoryButton) SetCurrentCategory(btn.category);
    }

    public virtual void NextCategory() =>
        SetCurrentCategory(currentCategoryIndex >= maxCategoryIndex ? minCategoryIndex : currentCategoryIndex + 1);

    public virtual void PrevCategory() =>
        SetCurrentCategory(currentCategoryIndex <= minCategoryIndex ? maxCategoryIndex : currentCategoryIndex - 1);

    /// <summary>Buttons are numbered without gaps from 0, so that their numbers are also their places.</summary>
    public virtual void SetCurrentCategory(int index)
    {
        if (currentCategoryIndex >= 0) HideCategory(currentCategoryIndex);
        ClearPool();
        currentCategoryIndex = index;
        currentCategoryButton?.SetNormalMode(animated: true);
        currentCategoryButton = categoryButtons[index];
        currentCategoryButton.SetSelectedMode(animated: true);
        try
        {
            FillCurrentCategory();
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
    }

    public virtual void HideCategory(int categoryInt)
    {
        if (cellsByCategory.TryGetValue(categoryInt, out Category<T>? category)) category.SetCellsAndButton(false);
    }

    /// <summary>For lists that keep the cells of each category.</summary>
    public virtual void CreateNewCategories()
    {
        cellsByCategory.Clear();
        foreach (CategoryButton button in categoryButtons) cellsByCategory.Add(button.category, new Category<T>(button, 10));
    }

    /// <summary>Takes cells with <see cref="GetNewFromPool"/> and fills them.</summary>
    protected abstract void FillCurrentCategory();

    /// <summary>It goes back to the pool with the next category.</summary>
    protected T GetNewFromPool()
    {
        var cell = (T)pool.GetOne();
        cell.Object.SiblingIndex = int.MaxValue; // pools hand out the last one first
        objects.Add(cell);
        return cell;
    }

    protected void ClearPool()
    {
        foreach (T cell in objects) pool.Return(cell);
        objects.Clear();
    }
}

/*
 * Keeps an index into the layouts and plays the neighbouring one with animation, going round at
 * both ends.
 */
namespace Kestrum;

/// <summary>Steps through several layouts of one screen.</summary>
public sealed class LayoutSwitcher : Component
{
    [Authored] List<LayoutBase> layouts = [];

    int index;

    public void SetLayout(int newIndex, Action? onDone, bool animated) => layouts[newIndex].SetLayout(onDone, animated);
    public void SetNextLayout() => Step(1);
    public void SetPrevLayout() => Step(-1);

    void Step(int by)
    {
        if (layouts.Count == 0) return;
        // Adding Count keeps the remainder from going negative: of three, -1 from 0 gives 2.
        index = (index + by + layouts.Count) % layouts.Count;
        SetLayout(index, null, animated: true);
    }
}

/*
 * Walks its list from first to last in a routine, waits the delay of each element and then starts
 * it. After the last one it waits once more, sets IsDone and calls back. PlayBackwards keeps the
 * same order of elements.
 */
namespace Kestrum;

/// <summary>Lets things grow out of nothing, one after another, such as rewards; or shrink again, twice as fast.</summary>
public sealed class PopAnimator : Component
{
    [Authored] List<PopElement> elements = [];

    [NotAuthored] public bool IsDone { get; private set; }

    public void ZeroScale()
    {
        foreach (PopElement element in elements) element.Transform.LocalScale = Vector3.Zero;
    }

    public void ZeroAndPlay(Action? onDone)
    {
        Object.Active = true;
        // Must come before the routine, or elements still waiting for their turn would be seen at
        // full size.
        ZeroScale();
        StartRoutine(ScalingUp(onDone));
    }

    public void PlayBackwards(Action? onDone) => StartRoutine(ScalingDown(onDone));

    IEnumerator<Wait> ScalingUp(Action? onDone)
    {
        IsDone = false;
        foreach (PopElement element in elements)
        {
            // Delays add up: with 0, 0.2 and 0.3 the elements start at 0, 0.2 and 0.5 seconds.
            if (element.Delay > 0) yield return Wait.Seconds(element.Delay);
            element.ScaleUp();
        }
        if (elements.Count > 0) yield return Wait.Seconds(elements[^1].Duration);
        IsDone = true;
        onDone?.Invoke();
    }

    IEnumerator<Wait> ScalingDown(Action? onDone)
    {
        // Halves the waits of this routine: a delay of 0.4 becomes 0.2.
        const float faster = 0.5f;
        IsDone = false;
        foreach (PopElement element in elements)
        {
            yield return Wait.Seconds(element.Delay * faster);
            element.ScaleDown();
        }
        // Only the last element's duration counts here; an empty list is done at once.
        if (elements.Count > 0) yield return Wait.Seconds(elements[^1].Duration * faster);
        IsDone = true;
        onDone?.Invoke();
    }
}

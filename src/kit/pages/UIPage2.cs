namespace Kestrum;

/// <summary>A page whose pieces fade in and out; whoever shows it can wait for that.</summary>
public sealed class UIPage2 : Component
{
    /// <summary>Without a list, all below it.</summary>
    [Authored] List<SmoothFadeAnimator>? fadeAnimators;

    readonly List<Task> tasks = new(4);

    public void On() => Object.Active = true;
    public void Off() => Object.Active = false;

    public Task AnimateIn()
    {
        On();
        tasks.Clear();
        foreach (SmoothFadeAnimator animator in Animators())
        {
            animator.SetAllFadeOut();
            tasks.Add(animator.FadeInAll());
        }
        return Task.WhenAll(tasks);
    }

    public async Task AnimateOut()
    {
        StartFadeOut();
        await Task.WhenAll(tasks);
        Off();
    }

    /// <summary>Does not wait, and leaves the page active.</summary>
    public Task AnimateOutNoOff()
    {
        StartFadeOut();
        foreach (Task task in tasks) Stage.Tasks.Forget(task);
        return Task.CompletedTask;
    }

    void StartFadeOut()
    {
        tasks.Clear();
        foreach (SmoothFadeAnimator animator in Animators()) tasks.Add(animator.FadeOutAll());
    }

    List<SmoothFadeAnimator> Animators()
    {
        if (fadeAnimators != null) return fadeAnimators;
        fadeAnimators = [];
        Object.GetInTree(fadeAnimators, includeInactive: true);
        return fadeAnimators;
    }
}

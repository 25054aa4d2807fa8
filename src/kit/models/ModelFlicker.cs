namespace Kestrum;

/// <summary>Lets models look different for a moment, a few times in a row.</summary>
public abstract class ModelFlicker : Component
{
    public int defaultFlickCount = 2;
    public float FlickTime = 0.08f;

    /// <summary>Without a list, all below it.</summary>
    [Authored] List<MeshView>? renderers;

    Routine? working;

    public void Flick() => Flick(defaultFlickCount);

    public void Flick(int count)
    {
        StopFlicking();
        working = StartRoutine(Flicking(count));
    }

    public void StopFlicking()
    {
        working?.Stop();
        ShowNormal();
        Forget();
    }

    /// <summary>Notes how it looks, before the first flick.</summary>
    protected abstract void Remember(MeshView view);
    protected abstract void ShowFlick();
    protected abstract void ShowNormal();

    /// <summary>They may look different next time.</summary>
    protected abstract void Forget();

    protected override void OnDisabled() => StopFlicking();

    IEnumerator<Wait> Flicking(int count)
    {
        List<MeshView> views = renderers ?? [];
        if (renderers == null) Object.GetInTree(views);
        foreach (MeshView view in views)
            if (view.Mesh != null) Remember(view);

        for (int i = 0; i < count; i++)
        {
            ShowFlick();
            yield return Wait.Seconds(FlickTime);
            ShowNormal();
            yield return Wait.Seconds(FlickTime);
        }
        Forget();
    }
}

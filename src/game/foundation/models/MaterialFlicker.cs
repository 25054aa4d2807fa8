/*
 * Flashes the material slots of some mesh views in flickColor and back, in a routine. Each run
 * works from tinted, which pairs a slot's change with the colour it had before. The list empties
 * only when a run ends by itself, so one that follows a run cut short uses the same pairs again.
 */
namespace Kestrum;

/// <summary>Lets models flash in a colour for a moment, to say "not that".</summary>
public sealed class MaterialFlicker : Component
{
    public int defaultFlickCount = 2;
    public float FlickTime = 0.08f;
    public Color flickColor = new(1, 0, 0);

    /// <summary>Without a list, all below it.</summary>
    [Authored] List<MeshView>? renderers;

    readonly List<(MaterialChange Change, Color? Normal)> tinted = [];
    Routine? working;

    public void Flick() => Flick(defaultFlickCount);

    public void Flick(int count)
    {
        StopFlicking();
        working = StartRoutine(Flicking(count));
    }

    /// <summary>
    /// The routine stops first, so that it cannot tint again after the colours are put back.
    /// </summary>
    public void StopFlicking()
    {
        working?.Stop();
        SetNormalColor();
    }

    public void SetNormalColor()
    {
        foreach ((MaterialChange change, Color? normal) in tinted) change.Color = normal;
    }

    protected override void OnDisabled() => StopFlicking();

    /// <summary>
    /// Each flick lasts twice FlickTime: with the defaults, 2 flicks take 2 * 2 * 0.08 = 0.32
    /// seconds.
    /// </summary>
    IEnumerator<Wait> Flicking(int count)
    {
        if (tinted.Count == 0) Collect();
        for (int i = 0; i < count; i++)
        {
            foreach ((MaterialChange change, _) in tinted) change.Color = flickColor;
            yield return Wait.Seconds(FlickTime);
            SetNormalColor();
            yield return Wait.Seconds(FlickTime);
        }
        tinted.Clear(); // they may have another colour next time
    }

    void Collect()
    {
        List<MeshView> views = renderers ?? [];
        if (renderers == null) Object.GetInTree(views);
        foreach (MeshView view in views)
            for (int slot = 0; slot < (view.Mesh?.Slots.Count ?? 0); slot++)
            {
                MaterialChange change = view.Change(view.Mesh!.Slots[slot].Name);
                tinted.Add((change, change.Color));
            }
    }
}

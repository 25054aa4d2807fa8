namespace Kestrum;

/// <summary>A bar with rewards along it. What he has got already is gone from it, so a full one is only a bar.</summary>
public sealed class RewardLine : CanvasComponent
{
    [Authored] Image bar = null!;
    [Authored] Template mark = null!;

    [Authored] Color nextColor;
    [Authored] Color laterColor;
    [Authored] Color darkIcon;
    [Authored] Color lightIcon;

    [Authored] float height, heightWithRewards;

    /// <summary>By the share of the way at which they wait.</summary>
    [Authored] Dictionary<float, Sprite> rewards = [];

    readonly List<(float At, Image Plate, Image Icon)> marks = [];
    float progress = -1;

    public void SetRewards(IReadOnlyDictionary<float, Sprite> newRewards)
    {
        foreach ((_, Image plate, _) in marks) plate.Object.Destroy();
        marks.Clear();
        foreach ((float at, Sprite icon) in newRewards.OrderBy(reward => reward.Key))
        {
            SceneObject spawned = mark.Spawn(Object);
            Rect place = spawned.Get<Rect>()!;
            // The last one ends where the bar ends.
            (place.AnchorMin, place.AnchorMax, place.Pivot, place.Position) = (new Vector2(at, 0.5f), new Vector2(at, 0.5f), new Vector2(at >= 1 ? 1 : 0.5f, 0.5f), Vector2.Zero);
            Image picture = spawned.Children[0].Get<Image>()!;
            picture.Sprite = icon;
            marks.Add((at, spawned.Get<Image>()!, picture));
        }
        Refresh();
    }

    /// <summary>0 to 1.</summary>
    public void SetProgress(float share)
    {
        if (share == progress) return;
        progress = share;
        bar.FillTo(share, 0.3f).With(Ease.OutCubic).OnRealTime();
        Refresh();
    }

    protected override void OnStarted()
    {
        if (marks.Count == 0) SetRewards(rewards);
    }

    void Refresh()
    {
        bool isNext = true;
        foreach ((float at, Image plate, Image icon) in marks)
        {
            plate.Object.Active = at > progress;
            if (at <= progress) continue;
            (plate.Color, icon.Color) = isNext ? (nextColor, darkIcon) : (laterColor, lightIcon);
            isNext = false;
        }
        Object.Get<Rect>()!.LeastSize = new Vector2(0, isNext ? height : heightWithRewards);
    }
}

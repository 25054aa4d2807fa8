/*
 * Fills one row of the tune list and marks it while its tune plays. Show has to run before
 * SetPlaying, because config decides whether the mark may change: a locked row holds null there
 * and keeps its lock picture.
 */
namespace Kestrum;

/// <summary>A tune in the list, or an empty place where its record belongs.</summary>
[Needs<MyButton>]
public sealed class MusicCellUI : Component
{
    [Authored] Label txtName = null!, txtTime = null!;
    [Authored] Image icon = null!;
    [Authored] Sprite tune = null!, playing = null!, locked = null!;

    /// <summary>Null for one that he has not found yet.</summary>
    [NotAuthored] public CarMusicConfig? config { get; private set; }

    MyButton Button => field ??= Object.Get<MyButton>()!;

    public void Show(CarMusicConfig music, bool isUnlocked, Action<CarMusicConfig> picked)
    {
        config = isUnlocked ? music : null;
        icon.Sprite = isUnlocked ? tune : locked;
        txtName.Text = isUnlocked ? music.titleName : RLM.Translate($"record_{music.uid}");
        // A tune without a clip counts as 0 seconds, and fractions are cut off: 185.9 becomes 185.
        int seconds = (int)(music.clip?.Seconds ?? 0);
        txtTime.Text = isUnlocked ? UIUtils.TimeToStr(seconds) : "";
        Button.SetColorInteractable(isUnlocked);
        if (isUnlocked) Button.AddMainCallback(() => picked(music));
    }

    public void SetPlaying(bool isCurrent)
    {
        if (config == null) return;
        icon.Sprite = isCurrent ? playing : tune;
        Button.SetChosen(isCurrent);
    }
}

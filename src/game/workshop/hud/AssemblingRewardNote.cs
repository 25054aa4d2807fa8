namespace Kestrum;

/// <summary>Says for a moment what was just earned, beside the bar that earned it.</summary>
[Needs<FadeElement>]
public sealed class AssemblingRewardNote : Component
{
    const float SecondsToRead = 4;

    [Handed] readonly IWithSounds world = null!;
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    FadeElement Fade => Object.Get<FadeElement>()!;

    Routine? leaving;

    public void Show(Reward reward) => Show(reward.Icon, reward.Text);

    public void Show(Sprite picture, string words)
    {
        (icon.Sprite, text.Text) = (picture, words);
        Object.Active = true;
        Fade.FadeIn();
        leaving?.Stop();
        leaving = StartRoutine(Leave());
        SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
    }

    protected override void OnDisabled() => Object.Active = false;

    IEnumerator<Wait> Leave()
    {
        yield return Wait.RealSeconds(SecondsToRead);
        Fade.FadeOutAndHide();
    }
}

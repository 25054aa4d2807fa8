namespace Kestrum;

/// <summary>Says for a moment what was just earned, beside the bar that earned it.</summary>
[Needs<FadeElement>]
public sealed class AssemblingRewardNote : Component
{
    const float SecondsToRead = 4, SecondsToLearn = 9;

    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithSaves player = null!;
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    /// <summary>What notes are for: said once, where he gets the first.</summary>
    [Authored] SceneObject about = null!;

    FadeElement Fade => Object.Get<FadeElement>()!;

    Routine? leaving;

    public void Show(Reward reward)
    {
        TutorialData knows = player.Data.gpd.tutorialData;
        bool isNews = reward.hints > 0 && !knows.knowsNotes;
        knows.knowsNotes |= isNews;
        Show(reward.Icon, reward.Text, isNews);
    }

    public void Show(Sprite picture, string words, bool explainsNotes = false)
    {
        about.Active = explainsNotes;
        (icon.Sprite, text.Text) = (picture, words);
        Object.Active = true;
        Fade.FadeIn();
        leaving?.Stop();
        leaving = StartRoutine(Leave(explainsNotes ? SecondsToLearn : SecondsToRead));
        SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
    }

    protected override void OnDisabled() => Object.Active = false;

    IEnumerator<Wait> Leave(float after)
    {
        yield return Wait.RealSeconds(after);
        Fade.FadeOutAndHide();
    }
}

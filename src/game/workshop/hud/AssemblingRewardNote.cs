namespace Kestrum;

/// <summary>Says for a moment what was just earned, beside the bar that earned it.</summary>
[Needs<FadeElement>]
public sealed class AssemblingRewardNote : Component
{
    const float SecondsToRead = 2.5f, SecondsToCount = 3.5f, SecondsToLearn = 5.5f, WorthReading = 1;

    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithSaves player = null!;
    [Authored] Image icon = null!;
    [Authored] Label text = null!;

    /// <summary>What notes are for: said once, where he gets the first.</summary>
    [Authored] SceneObject about = null!;

    /// <summary>What somebody pays him, or where a coupon is good.</summary>
    [Authored] Label forWhat = null!;

    FadeElement Fade => Object.Get<FadeElement>()!;

    Routine? leaving;
    float secondsLeft;

    /// <summary>Meanwhile he wants to see how his purse fills.</summary>
    public bool TellsOfMoney => Object.Active && forWhat.Object.Active;

    /// <param name="paidFor">Stands below its money.</param>
    public void Show(Reward reward, string paidFor = "")
    {
        TutorialData knows = player.Data.gpd.tutorialData;
        bool isNews = reward.hints > 0 && !knows.knowsNotes;
        knows.knowsNotes |= isNews;
        Show(reward.Icon, reward.Text, isNews, reward.money > 0 ? paidFor : reward.coupon != CouponType.None ? RLM.Translate("coupon_about") : "");
    }

    public void Show(Sprite picture, string words, bool explainsNotes = false, string paidFor = "")
    {
        (about.Active, forWhat.Object.Active, forWhat.Text) = (explainsNotes, paidFor != "", paidFor);
        (icon.Sprite, text.Text) = (picture, words);
        Object.Active = true;
        Fade.FadeIn();
        secondsLeft = explainsNotes ? SecondsToLearn : paidFor != "" ? SecondsToCount : SecondsToRead;
        leaving?.Stop();
        leaving = StartRoutine(Leave());
        SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
    }

    /// <summary>He has looked at bolts meanwhile, and not read it to its end.</summary>
    public void GoOn()
    {
        if (Object.Active || secondsLeft < WorthReading) return;
        Object.Active = true;
        Fade.FadeIn();
        leaving = StartRoutine(Leave());
    }

    protected override void OnDisabled() => Object.Active = false;

    IEnumerator<Wait> Leave()
    {
        for (; secondsLeft > 0; secondsLeft -= Stage.Clock.RealFrameSeconds) yield return Wait.Frame;
        Fade.FadeOutAndHide();
    }
}

namespace Kestrum;

/// <summary>Says which job is done and what it brought.</summary>
[Needs<FadeElement>]
public sealed class QuestCompleteWidget : Component
{
    const float SecondsToRead = 4;

    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithPrices prices = null!;
    [Authored] Label text = null!, textReward = null!;

    FadeElement Fade => Object.Get<FadeElement>()!;

    /// <summary>One after another.</summary>
    public void ShowNext(QuestSystem quests)
    {
        if (Object.Active) return;
        if (quests.showRewardsQueue.TryDequeue(out (QuestNode Quest, float Money, int? Level) done)) Show(done.Quest.questId, done.Money, done.Level);
        else if (quests.showAllCompleted)
        {
            quests.showAllCompleted = false;
            Show("quests_all_done", prices.economy.allquestsCompletedReward);
        }
    }

    void Show(string what, float money, int? level = null)
    {
        (text.Text, textReward.Text) = (RLM.Translate(what), $"+{money.ToString("N0", RLM.Culture)}");
        if (level != null) textReward.Text += $"  ·  {RLM.TranslateInsert("player_level", $"{level}")}";
        Fade.FadeIn();
        StartRoutine(Leave());
        SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
    }

    protected override void OnDisabled() => Object.Active = false;

    IEnumerator<Wait> Leave()
    {
        yield return Wait.RealSeconds(SecondsToRead);
        Fade.FadeOutAndHide();
    }
}

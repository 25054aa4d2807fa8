/*
 * Shows finished jobs one at a time, with the money each brought. ShowNext takes one from the
 * quest system's queue, Show fills and fades in the card, and Leave holds it, adds a new level if
 * there is one, and fades out.
 */
namespace Kestrum;

/// <summary>Says which job is done and what it brought.</summary>
[Needs<FadeElement>]
public sealed class QuestCompleteWidget : Component
{
    const float SecondsToRead = 4, SecondsForLevel = 3.5f, LargerForLevel = 1.2f, Pop = 0.2f, PopSeconds = 0.4f;

    [Handed] readonly GameWorld world = null!;
    [Authored] Label text = null!, textReward = null!;

    FadeElement Fade => Object.Get<FadeElement>()!;

    /// <summary>One after another, and none over the face of somebody who talks.</summary>
    public void ShowNext(QuestSystem quests)
    {
        // Being active means being busy: what is queued stays there until a later call.
        if (Object.Active || WorldState.IsDialogue) return;
        if (quests.showRewardsQueue.TryDequeue(out (QuestNode Quest, float Money, int? Level) done)) Show(done.Quest.questId, done.Money, done.Level);
        else if (quests.showAllCompleted)
        {
            quests.showAllCompleted = false;
            Show("quests_all_done", world.economy.allquestsCompletedReward);
        }
    }

    void Show(string what, float money, int? level = null)
    {
        (text.Text, textReward.Text) = (RLM.Translate(what), $"+{money.ToString("N0", RLM.Culture)}");
        // A level before this one may have left it at 1.2.
        Transform.LocalScale = Vector3.One;
        Fade.FadeIn();
        StartRoutine(Leave(level));
        SoundManager.Inst?.Play(world.audioClipsDb.mini_win_2, loop: false);
    }

    /// <summary>
    /// Otherwise ShowNext could still take it for busy.
    /// </summary>
    protected override void OnDisabled() => Object.Active = false;

    IEnumerator<Wait> Leave(int? level)
    {
        yield return Wait.RealSeconds(SecondsToRead);
        // The level follows on the same card, 4 s after the job, and then stays 3.5 s: 7.5 s
        // before the fade.
        if (level != null)
        {
            (text.Text, textReward.Text) = (RLM.TranslateInsert("player_level", $"{level}"), LevelNews.Tell(world));
            Transform.LocalScale = new Vector3(LargerForLevel);
            Transform.PunchScale(new Vector3(Pop), PopSeconds, swings: 1);
            SoundManager.Inst?.Play(SoundManager.Inst.Clips?.levelUp, loop: false);
            yield return Wait.RealSeconds(SecondsForLevel);
        }
        Fade.FadeOutAndHide();
    }
}

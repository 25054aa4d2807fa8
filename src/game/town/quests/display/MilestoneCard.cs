namespace Kestrum;

/// <summary>Says what the player has got to: a job that is done, a new level, a place where he has never been. What he could not read to its end comes again.</summary>
[Needs<FadeElement>]
public sealed class MilestoneCard : Component
{
    const float SecondsToRead = 4, SecondsALetter = 0.05f, Glance = 1, LargerForLevel = 1.2f, Pop = 0.2f, PopSeconds = 0.4f;

    [Handed] readonly GameWorld world = null!;
    [Authored] Label text = null!, textReward = null!;
    [Authored] Image sign = null!;
    [Authored] Sprite job = null!, level = null!, place = null!;

    FadeElement Fade => Object.Get<FadeElement>()!;

    /// <summary>Somebody talks to him, he looks at something else, or is not there yet.</summary>
    bool IsBusy => WorldState.IsDialogue || WorldState.HasSomethingToSee || WorldState.IsSceneLoading || WorldState.GameMode == EGameMode.Racing
        || LoadingPanel.Instance?.IsCovering == true || world.attention?.IsFree(Holds.Mouse) == false;

    /// <summary>What belongs to this moment goes first.</summary>
    static bool IsSomethingSaid => Quorv_UI_Informer.IsTelling || PlayerMessages.Self?.IsAvailable() == false;

    /// <summary>One after another.</summary>
    public void ShowNext(QuestSystem quests)
    {
        // That he has been somewhere can wait.
        if (IsBusy || sign.Sprite == place && IsSomethingSaid) Object.Active = false;
        else if (!Object.Active && HasNews(quests) && !IsSomethingSaid) Show(quests);
    }

    bool HasNews(QuestSystem quests) => quests.showRewardsQueue.Count > 0 || quests.showAllCompleted || LevelNews.AreThere(world) || PlacesSeen.Of(world.ds).news.Count > 0;

    void Show(QuestSystem quests)
    {
        Queue<string> places = PlacesSeen.Of(world.ds).news;
        if (quests.showRewardsQueue.TryPeek(out (QuestNode Quest, float Money) done))
        {
            Show(job, done.Quest.questId, Paid(done.Money), () => quests.showRewardsQueue.Dequeue());
            Transform.PunchScale(new Vector3(Pop), PopSeconds, swings: 1);
            world.npcs.Find(one => one.IsAlive() && one.nameId == done.Quest.Giver)?.Applaud();
        }
        else if (quests.showAllCompleted) Show(job, "quests_all_done", Paid(world.economy.allquestsCompletedReward), () => quests.showAllCompleted = false);
        else if (LevelNews.AreThere(world))
        {
            Show(level, "player_level", LevelNews.Words(world), () => LevelNews.Tell(world));
            text.Text = RLM.TranslateInsert("player_level", $"{world.Data.gpd.playerLevel + 1}");
            Transform.LocalScale = new Vector3(LargerForLevel);
            Transform.PunchScale(new Vector3(Pop), PopSeconds, swings: 1);
        }
        else if (places.TryPeek(out string? reached)) Show(place, reached, RLM.Translate("place_reached"), () => places.Dequeue());
    }

    static string Paid(float money) => $"+{money.ToString("N0", RLM.Culture)}";

    void Show(Sprite what, string name, string news, Action onRead)
    {
        (sign.Sprite, text.Text, textReward.Text) = (what, RLM.Translate(name), news);
        Transform.LocalScale = Vector3.One;
        Fade.FadeIn();
        StartRoutine(Leave(onRead));
        SoundManager.Inst?.Play(what == level ? SoundManager.Inst.Clips?.levelUp : world.audioClipsDb.mini_win_2, loop: false);
    }

    protected override void OnDisabled() => Object.Active = false;

    IEnumerator<Wait> Leave(Action onRead)
    {
        // The map itself shows where he has been: that is told once, also to who has to look elsewhere.
        float reads = sign.Sprite == place ? Glance : (text.Text.Length + textReward.Text.Length) * SecondsALetter;
        yield return Wait.RealSeconds(reads);
        onRead(); // what goes early after that is no news any more
        yield return Wait.RealSeconds(MathF.Max(SecondsToRead - reads, 0));
        Fade.FadeOutAndHide();
    }
}

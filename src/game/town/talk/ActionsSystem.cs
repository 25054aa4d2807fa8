/*
 * Carries out the keyworded actions attached to a talk's lines and answers. ProcessActions takes
 * them in list order through Do, which picks the effect by actionType and passes quest keywords on
 * to DoWithQuest. Both report whether quests may have changed, so that NPCs and quests are
 * refreshed once, after the loop. Check tests authored actions against the two keyword arrays, so
 * a new keyword needs a case in Do and a place in one of them.
 */
namespace Kestrum;

/// <summary>Does what words set going: a job is taken, somebody gets in, the help begins.</summary>
public sealed class ActionsSystem(GameWorld world)
{
    const float SecondsToRead = 4;

    public const string ACT_TakeQuest = "take_quest", ACT_SubmitQuest = "submit_quest", ACT_CompleteObjective = "complete_objective", ACT_GrantLevel = "grant_level";
    public const string ACT_Emote = "emote", ACT_NpcDance = "npc_dance", ACT_RenameNPC = "rename_npc", ACT_NpcStartAssistentWork = "npc_start_assistant_work";
    public const string ACT_ThisNpcSitToCar = "sit_this_npc_to_car", ACT_ThisNpcExitToCar = "exit_this_npc_to_car", ACT_SignalLogic = "signal_logic";

    /// <summary>
    /// Kept apart because for these targetStr must name a quest, which Check looks up in the
    /// content.
    /// </summary>
    static readonly string[] quests = [ACT_TakeQuest, ACT_SubmitQuest, ACT_CompleteObjective];
    static readonly string[] others = [ACT_GrantLevel, ACT_Emote, ACT_NpcDance, ACT_RenameNPC, ACT_NpcStartAssistentWork, ACT_ThisNpcSitToCar, ACT_ThisNpcExitToCar, ACT_SignalLogic];

    /// <summary>One that fails does not keep the others from happening.</summary>
    public void ProcessActions(List<CoreAction> actions)
    {
        bool changesQuests = false;
        foreach (CoreAction action in actions)
            try
            {
                // The call stands on the right of |=, so it runs even when an earlier action has
                // already set the flag.
                changesQuests |= Do(action);
            }
            catch (Exception exception)
            {
                Clog.LogException(exception);
            }
        // Once for the whole list: taking one quest and submitting another in the same answer
        // costs a single refresh.
        if (changesQuests) world.questSystem?.UpdateNpcAndQuests();
    }

    /// <summary>For the content.</summary>
    public static void Check(CoreAction action, Complaints complaints, string field)
    {
        if (quests.Contains(action.actionType))
        {
            if (!complaints.Content.Has($"config/quests/{action.targetStr}")) complaints.Add(field, $"'{action.actionType}' names the quest '{action.targetStr}', which is not in config/quests");
        }
        else if (!others.Contains(action.actionType)) complaints.Add(field, $"nobody does '{action.actionType}'; use one of: {string.Join(", ", quests.Concat(others))}");
    }

    /// <summary>True when it may change what people ask for.</summary>
    bool Do(CoreAction action)
    {
        // Null outside a talk or once he is gone; the cases that need him then do nothing.
        NpcController? speaker = world.interactWithNpc.IsAlive() ? world.interactWithNpc : null;
        switch (action.actionType)
        {
            case ACT_TakeQuest or ACT_SubmitQuest or ACT_CompleteObjective: return DoWithQuest(action);
            case ACT_GrantLevel:
                world.Data.gpd.playerLevel += action.targetNum;
                SoundManager.Inst?.Play(SoundManager.Inst.Clips?.levelUp, loop: false);
                return true;
            // Only the one being talked to can emote, matched by nameId; for anybody else the
            // guard fails and nothing happens.
            case ACT_Emote when speaker?.nameId == action.targetStr: speaker.Animate(action.targetStrAdd); break;
            case ACT_NpcDance: GetNpc(action.targetStr)?.Animate("dance"); break;
            case ACT_RenameNPC: GetNpc(action.targetStr)?.TryRenameByPlayer(); break;
            case ACT_SignalLogic: CallSignal(action); break;
            case ACT_NpcStartAssistentWork: world.assistantAI?.TryBeginWork(); break;
            // Without a main car the guard fails, and the action passes silently.
            case ACT_ThisNpcSitToCar when world.mainCarView is { } car: speaker?.npcState.StageSitIntoCar(car); break;
            case ACT_ThisNpcExitToCar when world.mainCarView is { } car: speaker?.npcState.StageExitFromCar(car); break;
        }
        return false;
    }

    /// <summary>To the scripts of running quests, by a part of their name.</summary>
    static void CallSignal(CoreAction action)
    {
        List<Logic> scripts = [];
        Stage.Current.Scenes.FindAll(scripts);
        // Several scripts may match: "taxi" reaches both "taxi_1" and "old_taxi", but not "Taxi",
        // since case counts.
        foreach (Logic script in scripts)
            if (script.Object.Name.Contains(action.targetStr, StringComparison.Ordinal))
                script.Signal(action.targetStrAdd, action.targetNumAdd);
    }

    bool DoWithQuest(CoreAction action)
    {
        if (world.questSystem is not { } system || system.GetQuestConfig(action.targetStr) is not { } quest)
        {
            Clog.LogError($"Failed to get quest '{action.targetStr}'");
            return false;
        }
        switch (action.actionType)
        {
            case ACT_TakeQuest:
                // Read before the new quest is tracked, or there would be no telling which one was
                // put aside.
                QuestNode? before = system.trackedQuest;
                // A quest that is not taken is not tracked either, but the method still returns
                // true and the refresh follows.
                if (!system.TakeQuestWithLogic(quest)) break;
                system.TrackQuest(quest);
                if (before != null && before != quest) world.player?.StartRoutine(SayWhatWaits(before));
                break;
            case ACT_SubmitQuest: system.SubmitQuest(quest); break;
            case ACT_CompleteObjective: system.SetObjectiveCompleted(quest, action.targetNum); break;
        }
        return true;
    }

    /// <summary>With the key that leads back to it. The talk lies over what is said in passing.</summary>
    IEnumerator<Wait> SayWhatWaits(QuestNode before)
    {
        while (WorldState.IsDialogue) yield return Wait.Frame;
        // Looked up again because frames have passed since the quest was put aside; no quest
        // system counts as not started.
        if (world.questSystem?.IsQuestStarted(before.questId) != true) yield break; // paid for in the same talk
        PlayerMessages.Self?.Print(new PrintMsgArgs(KeySigns.After(RLM.TranslateInsert("quest_still_listed", RLM.Translate(before.questId)), "Tab", "Y"), SecondsToRead, 1));
    }

    /// <summary>
    /// Searches by entityUID, not by the nameId that emotes compare; null when no living NPC has
    /// it.
    /// </summary>
    NpcController? GetNpc(string id) => world.npcs.Find(npc => npc.IsAlive() && npc.entityUID == id);
}

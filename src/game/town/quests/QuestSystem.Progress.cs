/*
 * Turns what happens in the world into quest progress. Hear queues each happening and hands them
 * one by one to Count, which starts the quests it triggers, marks the objectives it reaches and
 * pays for single things. UpdateProgress then works out the current step from the completed
 * clusters and sets the quest ready to submit or completes it. Whatever changes an objective's
 * completed flag has to call UpdateProgress afterwards, or step and status lag behind.
 */
namespace Kestrum;

public sealed partial class QuestSystem
{
    const float SeenFromThere = 50; // meters

    readonly Queue<Happening> unheard = new(4);
    bool isHearing;

    /// <summary>For a talk that settles a step by itself.</summary>
    public void SetObjectiveCompleted(QuestNode quest, int objectiveId)
    {
        GetQuestSave(quest.questId)!.GetObjectiveSave(objectiveId).completed = true;
        UpdateProgress(quest);
    }

    /// <summary>What one deed leads to may be a deed itself; it waits for its turn.</summary>
    void Hear(Happening happening)
    {
        unheard.Enqueue(happening);
        // A happening raised while another is being counted is only queued; the loop already
        // running further up the stack takes it, so the nested caller returns before it has
        // counted.
        if (isHearing) return;
        isHearing = true;
        try
        {
            while (unheard.TryDequeue(out Happening next)) Count(next);
        }
        finally
        {
            // After an exception the rest is dropped and the flag released; otherwise every later
            // happening would be queued and none counted.
            unheard.Clear();
            isHearing = false;
        }
    }

    void Count(Happening happening)
    {
        // A finished car refreshes people and quests even if no objective is about it.
        bool hasChanged = happening.What is What.CarFinished;
        foreach (QuestNode quest in quests.Values)
            if (quest.StartsWith(happening) && IsQuestAvailable(quest.questId))
                hasChanged |= TakeQuestWithLogic(quest);
        // Backwards, so that a quest that leaves the list on completion does not make the loop
        // skip another.
        for (int i = activeQuests.Count - 1; i >= 0; i--)
        {
            QuestNode quest = activeQuests[i];
            if (!Count(happening, quest, GetQuestSave(quest.questId)!)) continue;
            UpdateProgress(quest);
            hasChanged = true;
        }
        if (hasChanged) UpdateNpcAndQuests();
    }

    /// <summary>Later steps count too: who has been there need not go again.</summary>
    /// <returns>Whether an objective was reached.</returns>
    bool Count(Happening happening, QuestNode quest, QuestSave save)
    {
        bool isReached = false;
        for (int i = 0; i < quest.clusters.Count; i++)
            foreach (QuestObjective objective in quest.clusters[i].objectives)
            {
                // A drive with things in the trunk counts only with the car within 50 metres; with
                // an empty trunk, he must hold target2Id if one is set. Talks and drives count in
                // the current step alone, all else in any step.
                if (!objective.IsAbout(happening) || objective.objective == EObjective.DriveToPlace && (save.inTrunk > 0 ? IsCarFar : objective.target2Id != "" && !targets.Holds(objective.target2Id)) || objective.objective is EObjective.TalkToNpc or EObjective.DriveToPlace && i != save.currentClusterId) continue; // nobody waited there yet
                ObjectiveSave progress = save.GetObjectiveSave(objective.id);
                if (progress.completed) continue;
                // Amount is the total so far, not an addition: for a targetNum of 3, happenings
                // with 1, 2 and 3 complete it at the third.
                progress.objNumCurrent = happening.Amount;
                PayForEach(objective, progress, save.timesCompleted + 1);
                Version++;
                if (happening.Amount < objective.targetNum) continue;
                progress.completed = isReached = true;
                if (objective.objective == EObjective.GiveItemToNpc) PassOverTrunk(quest, save, i, happening);
            }
        return isReached;
    }

    /// <summary>Who gives the job back and takes it anew brings some of them twice, and is paid once.</summary>
    void PayForEach(QuestObjective objective, ObjectiveSave progress, int time)
    {
        // With 5 wanted, 2 paid and 4 brought, 2 more are paid. After a restart that counts from 1
        // again, 1 - 2 is negative and nothing is paid until the count passes 2.
        if (objective.forEach is not { } reward || Math.Min(progress.objNumCurrent, objective.targetNum) - progress.paid is not (> 0 and var more)) return;
        progress.paid += more;
        QuestNode.At(time, reward).Times(more).Give(world, RLM.Translate(objective.target2Id));
    }

    /// <summary>Nobody at his place sees it.</summary>
    bool IsCarFar => world is { player: { } player, mainCarView: { } car } && (player.Transform.Position - car.Transform.Position).XZDistance2() > SeenFromThere * SeenFromThere;

    /// <summary>Who brings things by hand needs no trunk.</summary>
    static void PassOverTrunk(QuestNode quest, QuestSave save, int givingStep, Happening given)
    {
        // Four given by hand also settle a trunk step that wants 3 of the same thing, but not one
        // that wants 5.
        for (int i = 0; i <= givingStep; i++)
            foreach (QuestObjective objective in quest.clusters[i].objectives)
                if (objective.objective == EObjective.HasItemsInTrunk && objective.targetId == given.Subject && objective.targetNum <= given.Amount)
                    save.GetObjectiveSave(objective.id).completed = true;
    }

    /// <summary>Nobody can arrive where he stands.</summary>
    bool IsThereAlready(QuestNode quest, QuestSave save)
    {
        // Stands in for the arrival that will not come again. It needs currentClusterId to be set
        // already, since Count takes drives for the current step only.
        bool isReached = false;
        foreach (PlaceMarker marker in world.placeMarkers)
            if (marker.IsAlive() && marker.playerInside)
                isReached |= Count(new Happening(What.PlaceReached, marker.Object.Name, "", 1), quest, save);
        return isReached;
    }

    void UpdateProgress(QuestNode quest)
    {
        QuestSave save = GetQuestSave(quest.questId)!;
        int steps = quest.clusters.Count, done = 0;
        for (int i = 0; i < steps; i++) save.clusters[i].completed = quest.clusters[i].IsCompleted(save);
        while (done < steps && save.clusters[done].completed) done++;
        int before = save.currentClusterId;
        // Stays on the last step when all are done, so it remains a valid index.
        save.currentClusterId = Math.Min(done, steps - 1);
        if (save.currentClusterId != before && IsThereAlready(quest, save))
        {
            // Starts over because an objective was just completed. Each round needs another one
            // that was still open, so this ends.
            UpdateProgress(quest);
            return;
        }

        bool endsWithTalk = quest.clusters[^1].objectives.Exists(static objective => objective.objective == EObjective.SubmitToNpc);
        // No happening completes SubmitToNpc, so of three steps two are enough to wait for the
        // closing talk. Quests without one complete by themselves after the last step.
        if (endsWithTalk && done >= steps - 1) save.status = EQuestStatus.ReadyToSubmit;
        else if (done == steps) Complete(quest);
    }
}

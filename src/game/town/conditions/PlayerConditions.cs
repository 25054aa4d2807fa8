/*
 * Answers yes or no to authored conditions by reading the current state of the world, and changes
 * nothing there. A list is checked one condition at a time; each goes first through the cases
 * about the player, his car, the helper and the person asked. Whatever is not among those is put
 * to the save of the quest named in targetStr, and a type that neither switch knows comes out
 * false.
 */
namespace Kestrum;

/// <summary>Whether what a quest or a talk waits for is the case. Somebody who talks is asked about himself.</summary>
public static class PlayerConditions
{
    /// <summary>
    /// All must hold, and the first that fails ends the check; an empty list is true.
    /// </summary>
    public static bool CheckAllConditionsDone(this List<PlayerCondition> conditions, GameWorld world, NpcController? npc = null)
    {
        foreach (PlayerCondition condition in conditions)
            if (!condition.CheckPlayerCondition(world, npc))
                return false;
        return true;
    }

    /// <summary>
    /// A missing car or npc makes its conditions false, ThisNpcOutsideCar too, but NothingToFit is
    /// true without a helper because it is written as "is not". A targetNum of 3 for PlayerLevel
    /// holds from a saved level of 2. Distances are compared squared: a targetNum of 5 admits up to
    /// 25.
    /// </summary>
    public static bool CheckPlayerCondition(this PlayerCondition condition, GameWorld world, NpcController? npc = null) => condition.type switch
    {
        EPlayerCondition.None => true,
        EPlayerCondition.PlayerLevel => world.Data.gpd.playerLevel >= condition.targetNum - 1, // saves count from 0
        EPlayerCondition.HasEnoughMoney => world.purse.Money >= condition.targetNum,
        EPlayerCondition.CarAssembled => world.GetPlayerCar()?.Assembler?.IsCarAssembled == true,
        EPlayerCondition.CarWrecked => world.GetPlayerCar()?.Quorv.Damage is { IsWreck: true },
        EPlayerCondition.CarDented => world.GetPlayerCar()?.Quorv.Damage is { IsDented: true },
        EPlayerCondition.HelperHasTea => world.assistantAI is { HasTea: true },
        EPlayerCondition.NothingToFit => world.assistantAI is not { HasWork: true },
        EPlayerCondition.LastPartLeft => world.assistantAI is { LeavesLast: true },
        EPlayerCondition.NpcNotWorking => npc is { npcState.Flags.IsWorking: false },
        EPlayerCondition.ThisNpcInCar => npc is { npcState.Flags.IsInCar: true },
        EPlayerCondition.ThisNpcOutsideCar => npc is { npcState.Flags.IsInCar: false },
        EPlayerCondition.ThisNpcDistanceToCar => npc.IsAlive() && world.mainCarView != null
            && Vector3.DistanceSquared(npc.Transform.Position, world.mainCarView.Transform.Position) <= condition.targetNum * condition.targetNum,
        EPlayerCondition.QuestAvailable => world.questSystem?.IsQuestOffered(condition.targetStr) == true,
        _ => condition.HoldsFor(world.questSystem?.GetQuestSave(condition.targetStr)),
    };

    /// <summary>
    /// Without a save only QuestNotStarted is true, since comparing a missing cluster id gives
    /// false both for Above and for Below. Above includes the number itself: in cluster 2, a
    /// targetNum of 2 satisfies Above but not Below. ObjectiveNotCompleted needs an entry for that
    /// objective in the save, so one not recorded there is neither completed nor not completed.
    /// </summary>
    static bool HoldsFor(this PlayerCondition condition, QuestSave? quest) => condition.type switch
    {
        EPlayerCondition.QuestStarted => quest is { IsRunning: true },
        // Whoever was helped remembers it, also when the quest comes round.
        EPlayerCondition.QuestCompleted => quest is { hasBeenEverCompleted: true },
        EPlayerCondition.QuestReadyToSubmit => quest is { status: EQuestStatus.ReadyToSubmit },
        EPlayerCondition.QuestNotStarted => quest is null or { status: EQuestStatus.Unavailable or EQuestStatus.PossibleToStart or EQuestStatus.Completed },
        EPlayerCondition.Current_Objectives_Cluster => quest is { status: not (EQuestStatus.PossibleToStart or EQuestStatus.Completed) } && quest.currentClusterId == condition.targetNum,
        EPlayerCondition.Current_ObjectivesCluster_Above => quest?.currentClusterId >= condition.targetNum,
        EPlayerCondition.Current_ObjectivesCluster_Below => quest?.currentClusterId < condition.targetNum,
        EPlayerCondition.ObjectiveCompleted => quest?.objectives.GetValueOrDefault(condition.targetNum) is { completed: true },
        EPlayerCondition.ObjectiveNotCompleted => quest?.objectives.GetValueOrDefault(condition.targetNum) is { completed: false },
        EPlayerCondition.ObjectiveBegun => quest?.objectives.GetValueOrDefault(condition.targetNum) is { objNumCurrent: > 0 },
        _ => false,
    };
}

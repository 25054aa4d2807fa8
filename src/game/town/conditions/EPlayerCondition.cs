namespace Kestrum;

/// <summary>
/// What a quest or a line of a talk can wait for. Those about quests name one in targetStr. Some can be written but are never
/// true: nothing tells of them yet.
/// </summary>
public enum EPlayerCondition
{
    None, QuestAvailable, QuestStarted, QuestCompleted, QuestReadyToSubmit, Current_Objectives_Cluster, ObjectiveCompleted, ObjectiveNotCompleted,
    ObjectiveFailed, PlayerLevel, LevelCompleted, StatValueAbove, StatValueBelow, TimeOfDay, CarAssembled, NpcNotWorking, PlayerRace,
    ThisNpcDistanceToCar, HasPremium, HasEnoughMoney, Current_ObjectivesCluster_Above, Current_ObjectivesCluster_Below, QuestNotStarted,
    ThisNpcInCar, ThisNpcOutsideCar, CarPassengerDoorOpen, CarWrecked, HelperHasTea, NothingToFit, LastPartLeft,
    ObjectiveBegun, CarDented,
}

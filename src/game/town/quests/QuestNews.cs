namespace Kestrum;

/// <summary>Whose jobs wait for the player's level and for nothing else. Also asked where nobody stands about who could say so himself.</summary>
public static class QuestNews
{
    /// <param name="level">Counted from 0.</param>
    public static string? WhoAsksFrom(GameWorld world, int level)
    {
        QuestsSaves saves = world.ds.GetOrLoad<QuestsSaves>();
        QuestNode? quest = QuestsTree.Read(Stage.Current.Content).nodes.Select(static node => node.quest).FirstOrDefault(quest =>
            !IsDone(quest.questId) && (quest.after == "" || IsDone(quest.after)) && quest.conditions.All(HasCome) && quest.conditions.Exists(condition => condition.type == EPlayerCondition.PlayerLevel && condition.targetNum == level + 1));
        return quest == null ? null : RLM.Translate(quest.Giver);

        bool IsDone(string id) => saves.GetSave(id) is { hasBeenEverCompleted: true };
        bool HasCome(PlayerCondition condition) => condition.type == EPlayerCondition.QuestCompleted ? IsDone(condition.targetStr) : condition.CheckPlayerCondition(world);
    }
}

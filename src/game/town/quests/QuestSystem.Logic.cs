namespace Kestrum;

public sealed partial class QuestSystem
{
    readonly List<Logic> activeLogic = new(4);

    /// <summary>What the quest brings into the world. It goes by itself when the quest is done.</summary>
    void SpawnLogic(QuestNode quest)
    {
        UnloadLogic(quest); // of the time before
        foreach (Template template in quest.customLogic)
            try
            {
                Logic logic = template.Spawn<Logic>() ?? throw new InvalidOperationException($"'{template.Path}' has no Logic at its root");
                activeLogic.Add(logic);
                logic.StartLogic();
            }
            catch (Exception exception)
            {
                Clog.LogException(exception); // the other quests go on
            }
    }

    void UnloadLogic(QuestNode quest)
    {
        for (int i = activeLogic.Count - 1; i >= 0; i--)
        {
            Logic logic = activeLogic[i];
            if (logic.IsAlive() && logic.questId != quest.questId) continue;
            activeLogic.RemoveAt(i);
            if (logic.IsAlive()) logic.UnloadAsAbandoned();
        }
    }
}

namespace Kestrum;

/// <summary>Which quest opens which.</summary>
public sealed class QuestsTree : Asset, IChecked
{
    public List<QuestTreeNode> nodes = new(4);

    /// <summary>Every quest there is must be reached, and what stands behind itself never opens.</summary>
    public void Check(Complaints complaints)
    {
        var reached = new List<QuestTreeNode>();
        foreach (QuestTreeNode node in nodes)
            if (node.isStartNode)
                Walk(node, []);
        foreach (QuestTreeNode node in nodes)
            if (!reached.Contains(node)) complaints.Add(nameof(nodes), $"nothing leads to {node.quest.questId}");
        foreach (string file in complaints.Content.List(QuestNode.Folder))
            if (!nodes.Exists(node => node.quest.Path == file)) complaints.Add(nameof(nodes), $"{file} is missing, so nobody would ever ask for it");

        void Walk(QuestTreeNode node, List<QuestTreeNode> way)
        {
            if (way.Contains(node))
            {
                complaints.Add(nameof(nodes), $"{node.quest.questId} waits for itself");
                return;
            }
            if (reached.Contains(node)) return;
            reached.Add(node);
            way.Add(node);
            foreach (TConnection connection in node.connections)
                if (nodes.Find(next => next.id == connection.input.nodeId) is { } next) Walk(next, way);
                else complaints.Add(nameof(nodes), $"{node.quest.questId} leads to {connection.input.nodeId}, which is not there");
            way.Remove(node);
        }
    }
}

[Authored]
public sealed class QuestTreeNode : TNode
{
    public bool isStartNode;
    public QuestNode quest = null!;
}

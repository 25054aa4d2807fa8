namespace Kestrum;

/// <summary>Which quest opens which: each names the one that it waits for.</summary>
public sealed class QuestsTree
{
    public List<QuestTreeNode> nodes = new(16);

    /// <summary>The first ones stand first, then what they open, and so on.</summary>
    public static QuestsTree Read(Content content)
    {
        var tree = new QuestsTree();
        List<QuestNode> left = [.. content.List(QuestNode.Folder).Select(content.Asset<QuestNode>)];
        Add("");
        for (int i = 0; i < tree.nodes.Count; i++)
            foreach (int next in Add(tree.nodes[i].quest.questId))
                tree.nodes[i].connections.Add(new TConnection { input = new TNPort { nodeId = next } });
        return tree;

        List<int> Add(string opener)
        {
            List<int> added = [];
            foreach (QuestNode quest in left.Where(quest => quest.after == opener))
            {
                added.Add(tree.nodes.Count + 1);
                tree.nodes.Add(new QuestTreeNode { id = tree.nodes.Count + 1, quest = quest, isStartNode = opener == "" });
            }
            return added;
        }
    }
}

public sealed class QuestTreeNode : TNode
{
    public bool isStartNode;
    public QuestNode quest = null!;
}

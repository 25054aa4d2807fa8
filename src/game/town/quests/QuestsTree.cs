namespace Kestrum;

/// <summary>Which quest opens which.</summary>
public sealed class QuestsTree : Asset
{
    public List<QuestTreeNode> nodes = new(4);
}

[Authored]
public sealed class QuestTreeNode : TNode
{
    public bool isStartNode;
    public QuestNode quest = null!;
}

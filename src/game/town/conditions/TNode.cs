namespace Kestrum;

/// <summary>A place in a talk or among the quests, from which one gets to others.</summary>
[Authored]
public abstract class TNode
{
    [KeyField] public int id;
    public List<TConnection> connections = [];
}

/// <summary>Written as the number of the node it leads to.</summary>
[Authored]
public struct TConnection
{
    [MainField] public TNPort input;
}

/// <summary>Where a way from one node of a tree leads.</summary>
[Authored]
public struct TNPort
{
    [MainField] public int nodeId;
}

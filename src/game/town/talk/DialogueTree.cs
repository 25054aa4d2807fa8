namespace Kestrum;

/// <summary>Lines of somebody in town, and what the player can answer. Lines that nothing leads to are openings: one more each time.</summary>
[Authored]
public sealed class DialogueTree
{
    /// <summary>The folder in localizations with its texts. They are loaded when the talk begins.</summary>
    public string localizationGroup = LocalizationsDB.MainFolder;

    /// <summary>What a mark over his head tells while this is what he would say.</summary>
    public bool canTakeQuest, isDuringActiveQuest, canSubmitQuest;
    public List<NpcTalkNode> npcNodes = [];
    public List<PlayerTalkNode> playerNodes = [];

    List<NpcTalkNode>? openings;

    public List<NpcTalkNode> Openings
    {
        get
        {
            if (openings != null) return openings;
            HashSet<int> ledTo = [.. npcNodes.Concat<TalkNode>(playerNodes).SelectMany(node => node.connections).Select(connection => connection.input.nodeId)];
            return openings = npcNodes.FindAll(node => !ledTo.Contains(node.id));
        }
    }

    /// <summary>Null where it does not lead to a line.</summary>
    public NpcTalkNode? LineAt(TConnection connection) => Find(npcNodes, connection.input.nodeId);

    /// <summary>Null where it does not lead to an answer.</summary>
    public PlayerTalkNode? AnswerAt(TConnection connection) => Find(playerNodes, connection.input.nodeId);

    static T? Find<T>(List<T> nodes, int id) where T : TalkNode
    {
        foreach (T node in nodes)
            if (node.id == id)
                return node;
        return null;
    }
}

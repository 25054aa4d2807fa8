namespace Kestrum;

/// <summary>Something that is said, and where the talk goes from there.</summary>
[Authored]
public abstract class TalkNode : TNode
{
    /// <summary>The key of its text.</summary>
    public string lineId = "";

    /// <summary>The same for whoever has come with a pickup: it has no trunk.</summary>
    public string bedLineId = "";

    /// <summary>Of several lines that could follow, one whose conditions all hold goes before one without any.</summary>
    public List<PlayerCondition> conditions = [];

    /// <summary>What it sets going.</summary>
    public List<CoreAction> actions = [];

    public string LineFor(CarView? car) => bedLineId != "" && car is { trunk.isOpenBed: true } ? bedLineId : lineId;
}

[Authored]
public sealed class NpcTalkNode : TalkNode;

/// <summary>An answer that leads nowhere ends the talk.</summary>
[Authored]
public sealed class PlayerTalkNode : TalkNode;

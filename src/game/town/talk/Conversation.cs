namespace Kestrum;

/// <summary>Where a talk stands: what was said last, and what can be answered. Who shows it, and what the words set going, is up to others.</summary>
public sealed class Conversation(DialogueTree tree, Func<List<PlayerCondition>, bool> holds)
{
    /// <summary>Null when all is said.</summary>
    public NpcTalkNode? Line { get; private set; }

    /// <summary>None when there is nothing to choose.</summary>
    public readonly List<PlayerTalkNode> Answers = new(4);

    readonly HashSet<PlayerTalkNode> given = [];

    /// <summary>He has more to say by himself.</summary>
    public bool GoesOn => Line is { connections.Count: > 0 } && Answers.Count == 0;

    /// <summary>Each time with the next of his openings that fits the day.</summary>
    public void Begin(int turn)
    {
        List<NpcTalkNode> openings = tree.Openings;
        for (int i = 0; i < openings.Count; i++)
            if (openings[(turn + i) % openings.Count] is var opening && holds(opening.conditions))
            {
                Say(opening);
                return;
            }
        Say(openings.Count > 0 ? openings[0] : null);
    }

    public void Answer(PlayerTalkNode answer)
    {
        given.Add(answer);
        Say(NextNpcNode(answer));
    }

    public void GoOn() => Say(Line == null ? null : NextNpcNode(Line));

    void Say(NpcTalkNode? line)
    {
        Line = line;
        Answers.Clear();
        if (line == null) return;
        foreach (TConnection connection in line.connections)
            if (tree.AnswerAt(connection) is { } answer)
                Answers.Add(answer);
        // Nobody asks twice, as long as there is something else to say.
        if (!Answers.TrueForAll(given.Contains)) Answers.RemoveAll(given.Contains);
    }

    /// <summary>The last one whose conditions hold, else the one that has none.</summary>
    NpcTalkNode? NextNpcNode(TalkNode from)
    {
        NpcTalkNode? conditional = null, plain = null;
        foreach (TConnection connection in from.connections)
        {
            if (tree.LineAt(connection) is not { } line) continue;
            if (line.conditions.Count == 0) plain = line;
            else if (holds(line.conditions)) conditional = line;
        }
        return conditional ?? plain;
    }
}

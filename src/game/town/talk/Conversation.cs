namespace Kestrum;

/// <summary>Where a talk stands: what was said last, and what can be answered. Who shows it, and what the words set going, is up to others.</summary>
/// <param name="onHisMind">What he would talk about by now, since words change that.</param>
public sealed class Conversation(DialogueTree tree, Func<List<PlayerCondition>, bool> holds, Func<DialogueTree?>? onHisMind = null)
{
    /// <summary>Null when all is said.</summary>
    public NpcTalkNode? Line { get; private set; }

    /// <summary>None when there is nothing to choose.</summary>
    public readonly List<PlayerTalkNode> Answers = new(4);

    readonly HashSet<PlayerTalkNode> given = [];
    readonly List<PlayerTalkNode> places = new(4);
    NpcTalkNode? opening;
    int turn;

    /// <summary>The key of what he has just said in passing: nobody asks for that once more.</summary>
    public string? Heard;

    /// <summary>He has more to say by himself.</summary>
    public bool GoesOn => Line != null && Answers.Count == 0 && (opening != null || Line.connections.Count > 0 || NextJob != null);

    /// <summary>Whoever has thanked for a job and has another one asks in the same breath, before anybody has said goodbye.</summary>
    DialogueTree? NextJob => tree.canSubmitQuest && onHisMind?.Invoke() is { canTakeQuest: true } offer ? offer : null;

    /// <summary>Each time with the next of his openings that fits the day.</summary>
    /// <param name="thanks">The key of what he says before that.</param>
    public void Begin(int turn, string? thanks = null)
    {
        this.turn = turn;
        List<NpcTalkNode> openings = tree.Openings;
        NpcTalkNode? first = openings.Count > 0 ? openings[0] : null;
        for (int i = 0; i < openings.Count; i++)
            if (openings[(turn + i) % openings.Count] is var fits && holds(fits.conditions))
            {
                first = fits;
                break;
            }
        Say(thanks == null ? first : new NpcTalkNode { lineId = thanks });
        if (thanks != null) opening = first;
    }

    /// <summary>Nobody asks twice, as long as there is something else to say. It stays in its place, so that the others keep their keys.</summary>
    public bool WasGiven(PlayerTalkNode answer) => given.Contains(answer);

    public void Answer(PlayerTalkNode answer)
    {
        given.Add(answer);
        Say(NextNpcNode(answer));
    }

    public void GoOn()
    {
        if (opening is { } first)
        {
            opening = null;
            Say(first);
        }
        else if (Line is { connections.Count: 0 } && NextJob is { } offer)
        {
            tree = offer;
            Begin(turn);
        }
        else Say(Line == null ? null : NextNpcNode(Line));
    }

    void Say(NpcTalkNode? line)
    {
        Line = line;
        Answers.Clear();
        if (line == null) return;
        foreach (TConnection connection in line.connections)
            if (tree.AnswerAt(connection) is { } answer)
            {
                Answers.Add(answer);
                if (Heard != null && NextNpcNode(answer)?.lineId == Heard) given.Add(answer);
            }
        KeepPlaces();
        if (Answers.TrueForAll(given.Contains)) given.ExceptWith(Answers);
    }

    /// <summary>As long as it is about the same, each answer keeps its key, and a new one takes that of a question he has asked.</summary>
    void KeepPlaces()
    {
        if (Answers.Count == 0) return;
        if (!Answers.Exists(places.Contains)) places.Clear();
        foreach (PlayerTalkNode answer in Answers)
        {
            if (places.Contains(answer) || places.Count > 0 && given.Contains(answer)) continue;
            int free = places.FindIndex(old => given.Contains(old) && !Answers.Contains(old));
            if (free < 0) places.Add(answer);
            else places[free] = answer;
        }
        Answers.Clear();
        Answers.AddRange(places);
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

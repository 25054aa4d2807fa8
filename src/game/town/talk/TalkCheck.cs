/*
 * Checks one dialogue tree and reports to complaints whatever would leave a talk silent or
 * endless. Run first gathers the lines and answers by number, then checks each node's texts, links
 * and actions, and walks the whole graph last. CheckConnections looks one step ahead from a single
 * node, while CheckWays follows the links from the beginnings and back from the ends. Both look
 * numbers up in nodes, so it must be filled before either runs.
 */
namespace Kestrum;

/// <summary>Walks every way through a talk, so that nobody falls silent or gets stuck in it.</summary>
sealed class TalkCheck(DialogueTree tree, Complaints complaints, string place = "tree")
{
    /// <summary>As many as there is room for.</summary>
    public const int MostAnswers = 4, LongestLine = 150, LongestAnswer = 70;

    /// <summary>
    /// Lines and answers share one map, since a link names only a number. Of two nodes with the
    /// same number the first stays, and the second is complained about but not checked further.
    /// </summary>
    readonly Dictionary<int, TalkNode> nodes = [];

    public void Run()
    {
        foreach (TalkNode node in tree.npcNodes.Concat<TalkNode>(tree.playerNodes))
            if (!nodes.TryAdd(node.id, node)) Complain(node, "this number is there twice; lines and answers share their numbers");
        if (tree.Openings.Count == 0) complaints.Add($"{place}/npcNodes", "it has no beginning; one line must be there that nothing leads to");
        else if (tree.Openings.TrueForAll(static opening => opening.conditions.Count > 0)) complaints.Add($"{place}/npcNodes", "all its beginnings have conditions; one must fit any day");
        foreach (TalkNode node in nodes.Values)
        {
            foreach (string line in node.bedLineId == "" ? [node.lineId] : new[] { node.lineId, node.bedLineId })
            {
                RLM.CheckText(complaints, FieldOf(node), line, tree.localizationGroup);
                CheckLength(node, line);
            }
            CheckConnections(node);
            foreach (CoreAction action in node.actions) ActionsSystem.Check(action, complaints, FieldOf(node));
        }
        CheckWays();
    }

    string FieldOf(TalkNode node) => $"{place}/{(node is NpcTalkNode ? "npcNodes" : "playerNodes")}/{node.id}";

    void Complain(TalkNode node, string message) => complaints.Add(FieldOf(node), message);

    void CheckLength(TalkNode node, string line)
    {
        int longest = node is NpcTalkNode ? LongestLine : LongestAnswer;
        foreach (ELanguage language in LocalizationsDB.LanguagesOf(complaints.Content))
            if (LocalizationsDB.Find(complaints.Content, tree.localizationGroup, language, line) is { } text && text.Length > longest)
                Complain(node, $"'{line}' has {text.Length} letters in {language}, and room for {longest}");
    }

    void CheckConnections(TalkNode node)
    {
        // A link to a missing node counts in none of the three; plain counts the lines without
        // conditions.
        int answers = 0, lines = 0, plain = 0;
        foreach (TConnection connection in node.connections)
            if (!nodes.TryGetValue(connection.input.nodeId, out TalkNode? next)) Complain(node, $"it leads to {connection.input.nodeId}, which is not there");
            else if (next is PlayerTalkNode) answers++;
            else
            {
                lines++;
                if (next.conditions.Count == 0) plain++;
            }
        if (node is PlayerTalkNode && answers > 0) Complain(node, "an answer leads to a line, not to another answer");
        if (answers > MostAnswers) Complain(node, $"there is room for {MostAnswers} answers, not for {answers}");
        if (answers > 0 && lines > 0) Complain(node, "it leads to answers and to lines, which would never be heard");
        if (lines > 0 && plain != 1) Complain(node, "of the lines that it leads to, exactly one must have no conditions, or there may be nothing to say");
    }

    /// <summary>Everything is reached from a beginning, and from everywhere the talk can end.</summary>
    void CheckWays()
    {
        // Add returns false for a number already known, so a talk that loops is still walked only
        // once.
        HashSet<int> reached = [.. tree.Openings.Select(opening => opening.id)], ends = [];
        var left = new Queue<int>(reached);
        while (left.TryDequeue(out int id))
            foreach (int next in After(id))
                if (reached.Add(next))
                    left.Enqueue(next);
        // Works backwards in rounds: a node can end if nothing follows it or if one follower can
        // end. For 1 to 2 to 3, visited in that order, the rounds add 3, then 2, then 1, and a
        // fourth that adds nothing stops the loop.
        for (int before = -1; before != ends.Count;)
        {
            before = ends.Count;
            foreach (int id in nodes.Keys)
                if (!After(id).Any() || After(id).Any(ends.Contains))
                    ends.Add(id);
        }
        foreach (TalkNode node in nodes.Values)
            if (!reached.Contains(node.id)) Complain(node, "nothing leads here");
            else if (!ends.Contains(node.id)) Complain(node, "from here on the talk goes round for ever; let one answer end it");
    }

    /// <summary>
    /// Drops links to missing nodes, which would throw at nodes[id] one step later. A node with
    /// only such links therefore counts as an end.
    /// </summary>
    IEnumerable<int> After(int id) => nodes[id].connections.Select(connection => connection.input.nodeId).Where(nodes.ContainsKey);
}

namespace Kestrum.Platform;

public sealed partial class Content
{
    readonly Dictionary<string, Task<List<string>>> ahead = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Begins to read what will be wanted soon, such as the first scene while the window opens.</summary>
    public void ReadAhead(string path) => ahead[path] = Prepare(path);

    /// <summary>
    /// Reads a file and all that it uses beside the game, so that little is left to do for the frame that needs them.
    /// Returns the templates among them, those that others are made of first.
    /// </summary>
    internal Task<List<string>> Prepare(string path)
    {
        if (ahead.Remove(path, out Task<List<string>>? begun)) return begun;
        return Task.Run(() =>
        {
            List<string> order = [];
            Prepare(path, new HashSet<string>(StringComparer.OrdinalIgnoreCase), order);
            return order;
        });
    }

    /// <summary>Makes a template of what <see cref="Prepare(string)"/> has read.</summary>
    internal void Finish(string path)
    {
        _ = Template(path).Root;
        // Somebody who needed the same file may have read it again since: a whole car that would stay for ever.
        prepared.TryRemove(path, out _);
        if (files.Find(path, treeKind.Endings) is { } tree) openedTrees.TryRemove(tree, out _);
    }

    void Prepare(string path, HashSet<string> known, List<string> order)
    {
        if (!known.Add(path) || templates.TryGetValue(path, out Template? there) && there.IsRead) return;
        if (files.Find(path) is { } text)
        {
            Parsed parsed = prepared[path] = Parse(text);
            if (parsed.Root is { } written) PrepareUsed(written, known, order);
        }
        else if (files.Find(path, treeKind.Endings) is { } tree)
        {
            OpenedTree opened = Open(tree);
            if (opened.Uses != null) Prepare(opened.Uses, known, order);
        }
        else if (FolderOf(path) is not "" and var whole) Prepare(whole, known, order); // one thing out of a file of many
        order.Add(path);
    }

    void PrepareUsed(Node written, HashSet<string> known, List<string> order)
    {
        if (written.Find("use")?.Value is string used) Prepare(used, known, order);
        foreach ((string key, Node value) in written.Members)
            if (value.Kind == NodeKind.Map && key is ['+' or '/', ..])
                PrepareUsed(value, known, order);
    }
}

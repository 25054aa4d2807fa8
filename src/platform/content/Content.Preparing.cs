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
            HashSet<string> known = new(StringComparer.OrdinalIgnoreCase);
            List<string> order = [], whole = [];
            Prepare(path, known, order);
            AwaitTrees(order, known, whole);
            return whole;
        });
    }

    /// <summary>Makes a template of what <see cref="Prepare(string)"/> has read, in small steps.</summary>
    internal IEnumerable<SceneObject?> Finish(string path)
    {
        Template template = Template(path);
        if (!template.IsRead && Has(path))
            foreach (SceneObject? step in OrThrow(BeginTemplate(template, Asker)))
            {
                // Somebody may have needed it at once meanwhile.
                if (step != null && !template.IsRead) template.Root = step;
                yield return step;
            }
        yield return template.Root;
        // Somebody who needed the same file may have read it again since: a whole car that would stay for ever.
        prepared.TryRemove(path, out _);
        if (files.Find(path, treeKind.Endings) is { } tree) openedTrees.TryRemove(tree, out _);
    }

    void Prepare(string path, HashSet<string> known, List<string> order)
    {
        if (!known.Add(path)) return;
        if (!IsRead(path)) PrepareFile(path, known, order);
        order.Add(path);
    }

    void PrepareFile(string path, HashSet<string> known, List<string> order)
    {
        if (files.Find(path) is { } text)
        {
            Parsed parsed = prepared[path] = Parse(text);
            if (parsed.Root is { } written) PrepareUsed(written, known, order);
        }
        else if (files.Find(path, treeKind.Endings) is { } tree) Task.Run(() => OpenAhead(path, tree)); // all at once, which takes a third of the time
        else if (FolderOf(path) is not "" and var whole) Prepare(whole, known, order); // one thing out of a file of many
    }

    /// <summary>Somebody may have read it meanwhile. Then nobody would come for it, and a whole car would stay for ever.</summary>
    void OpenAhead(string path, string tree)
    {
        Open(tree);
        if (IsRead(path)) openedTrees.TryRemove(tree, out _);
    }

    /// <summary>Only who has opened them knows what they need themselves.</summary>
    void AwaitTrees(List<string> paths, HashSet<string> known, List<string> order)
    {
        foreach (string path in paths)
        {
            if (!IsRead(path) && files.Find(path) == null && files.Find(path, treeKind.Endings) is { } tree && Open(tree).Uses is { } used)
            {
                List<string> more = [];
                Prepare(used, known, more);
                AwaitTrees(more, known, order);
            }
            order.Add(path);
        }
    }

    internal bool IsRead(string path) => templates.TryGetValue(path, out Template? known) && known.IsRead;

    void PrepareUsed(Node written, HashSet<string> known, List<string> order)
    {
        if (written.Find("use")?.Value is string used) Prepare(used, known, order);
        foreach ((string key, Node value) in written.Members)
            if (IsClassName(key)) PrepareFields(key, value);
            else if (value.Kind == NodeKind.Map && key is ['+' or '/', ..]) PrepareUsed(value, known, order);
    }

    /// <summary>To ask a class what can be filled takes longer than to fill it, and some assets, such as where all plants stand, are longer than what names them.</summary>
    void PrepareFields(string key, Node written)
    {
        foreach (Fields fields in Classes.FieldsOf(Defaults.SplitKey(key).ClassName))
        {
            PrepareAsset(fields.MainField, written);
            foreach ((string name, Node value) in written.Members) PrepareAsset(fields.Find(name), value);
        }
    }

    void PrepareAsset(Field? field, Node written)
    {
        if (field?.Form is not AssetForm || written.Value is not string path || assets.TryGetValue(path, out _) || prepared.ContainsKey(path) || files.Find(path) is not { } text) return;
        prepared[path] = Parse(text);
        if (assets.TryGetValue(path, out _)) prepared.TryRemove(path, out _); // somebody needed it at once meanwhile
    }
}

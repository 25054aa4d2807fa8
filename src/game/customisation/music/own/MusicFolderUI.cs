/*
 * Lets the player browse folders and put tunes into the car radio or take them out. Open spawns
 * the window, and Show binds the buttons and picks a first folder. Enter starts Fill, which reads
 * the folder on a worker thread and then rebuilds the rows. The whole listing lies in inside,
 * while folders and tunes hold just the rows made so far, so that their counts tell ShowMore where
 * to go on. Pressing a tune adds or removes it through LocalAudioLoader, calls changed, and has
 * the icons drawn again from the saved list.
 */
namespace Kestrum;

/// <summary>Leads through the folders of the machine to tunes. What is no music by its content is not even shown.</summary>
public sealed class MusicFolderUI : Component, IEveryFrame
{
    [Handed] readonly GameWorld world = null!;

    /// <summary>Rows take time to make; the last one brings the next of them as soon as it is seen.</summary>
    const int ShownAtOnce = 60;

    const int MostNamed = 5;

    [Authored] Template row = null!;
    [Authored] SceneObject list = null!, empty = null!;
    [Authored] Label place = null!, note = null!;
    [Authored] MyButton returnBtn = null!, upBtn = null!, allBtn = null!;
    [Authored] ScrollView view = null!;
    [Authored] Sprite folder = null!, tune = null!, added = null!;

    readonly List<(PictureCell Cell, string File)> tunes = [];
    readonly List<PictureCell> folders = [];

    /// <summary>All that lies here, folders first.</summary>
    readonly List<(string Path, bool IsFolder)> inside = [];
    /// <summary>
    /// Stands for the entries that have no row yet, and is null once all have one. It is in neither
    /// list of rows, so ShowMore has to remove it.
    /// </summary>
    PictureCell? more;
    string current = "";
    Action changed = null!;

    /// <summary>Calls back whenever a tune came or went.</summary>
    public static void Open(Action changed) => Stage.Current.Content.Template("ui/music/folder").Spawn<MusicFolderUI>()!.Show(changed);

    public void OnReturn() => Object.Destroy();

    /// <summary>Beside the saves; whoever puts tunes there finds them at once.</summary>
    public static string OwnIn(GameWorld world) => Path.Combine(world.gameInit.Saves.Path, "music");

    List<string> Known => world.Data.gpd.musicSaves.localLoadedPaths;

    void IEveryFrame.EveryFrame(float seconds)
    {
        // True as soon as any strip of the row lies within the view's height. With a view from 100
        // to 700, a row from 60 to 110 counts, one from 50 to 100 does not.
        if (more.IsAlive() && more.Object.Get<Rect>()!.OnScreen.Max.Y > view.Rect.OnScreen.Min.Y && more.Object.Get<Rect>()!.OnScreen.Min.Y < view.Rect.OnScreen.Max.Y) ShowMore();
    }

    void Show(Action whenChanged)
    {
        changed = whenChanged;
        returnBtn.AddMainCallback(OnReturn);
        upBtn.AddMainCallback(() => Enter(Path.GetDirectoryName(current)));
        // Takes tunes from the whole listing, so those without a row yet are added, too.
        allBtn.AddMainCallback(() => Stage.Tasks.Forget(Add([.. inside.Where(static one => !one.IsFolder).Select(static one => one.Path)])));
        string? last = Known.Count > 0 ? Path.GetDirectoryName(Known[^1]) : null;
        string music = Environment.GetFolderPath(Environment.SpecialFolder.MyMusic), home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        // The first folder that exists wins: that of the tune added last, the game's own, the
        // user's music, his home. If none does, the root of the working directory is left.
        Enter(new[] { last, OwnIn(world), music, home }.FirstOrDefault(Directory.Exists) ?? Path.GetPathRoot(Path.GetFullPath("."))!);
    }

    void Enter(string? path)
    {
        // GetDirectoryName gives null above a root, and then the window stays where it is.
        if (path != null) Stage.Tasks.Forget(Fill(path));
    }

    async Task Fill(string path)
    {
        (string[] found, string[] files) = await Task.Run(() => Read(path));
        // The window may have been closed while the folder was read, and its rows are gone then.
        if (!this.IsAlive()) return;
        current = path;
        foreach (PictureCell cell in folders.Concat(tunes.Select(one => one.Cell))) cell.Object.DestroyNow();
        // These must be empty before ShowMore, which takes their counts as the place to start
        // from.
        folders.Clear();
        tunes.Clear();
        inside.Clear();
        inside.AddRange(found.Select(static one => (one, true)).Concat(files.Select(static one => (one, false))));
        ShowMore();
        place.Text = path;
        upBtn.SetInteractable(Path.GetDirectoryName(path) != null);
        allBtn.Object.Active = files.Length > 1;
        note.Text = "";
        empty.Active = inside.Count == 0;
        view.Offset = default;
    }

    void ShowMore()
    {
        if (more.IsAlive()) more.Object.DestroyNow();
        more = null;
        HashSet<string> known = [.. Known];
        // With 130 entries the calls make rows 0 to 59, 60 to 119 and 120 to 129; the last row
        // announces 70, then 10, then is gone.
        int shown = folders.Count + tunes.Count, next = Math.Min(shown + ShownAtOnce, inside.Count);
        foreach ((string path, bool isFolder) in inside[shown..next])
            if (isFolder) folders.Add(AddRow(folder, Path.GetFileName(path), () => Enter(path)));
            else tunes.Add((AddRow(known.Contains(path) ? added : tune, Path.GetFileName(path), () => Press(path)), path));
        if (next < inside.Count) more = AddRow(folder, RLM.TranslateInsert("music_more_files", $"{inside.Count - next}"), ShowMore);
    }

    PictureCell AddRow(Sprite icon, string name, Action pressed)
    {
        PictureCell made = row.Spawn<PictureCell>(list)!;
        made.Show(icon, name);
        made.Object.Get<MyButton>()!.AddMainCallback(pressed);
        return made;
    }

    /// <summary>Into the radio, or out of it again.</summary>
    void Press(string file)
    {
        if (!Known.Contains(file))
        {
            Stage.Tasks.Forget(Add([file]));
            return;
        }
        new LocalAudioLoader(world).Remove(file);
        changed();
        ShowKnown();
    }

    /// <summary>Those that are broken are named, all others come along.</summary>
    async Task Add(string[] files)
    {
        HashSet<string> broken = await new LocalAudioLoader(world).AddAll(files);
        // Told even if the window was closed meanwhile, for whoever opened it still has to know;
        // only the rows and the note need a living window.
        changed();
        if (!this.IsAlive()) return;
        note.Text = broken.Count > 0 ? RLM.TranslateInsert("msg_music_file_bad", string.Join(", ", broken.Take(MostNamed).Select(Path.GetFileName))) : "";
        ShowKnown();
    }

    void ShowKnown()
    {
        HashSet<string> known = [.. Known];
        foreach ((PictureCell cell, string file) in tunes) cell.Show(known.Contains(file) ? added : tune, Path.GetFileName(file));
    }

    static (string[] Folders, string[] Tunes) Read(string path)
    {
        var options = new EnumerationOptions { AttributesToSkip = FileAttributes.Hidden | FileAttributes.System };
        try
        {
            // Both enumerations are lazy. Spreading them into arrays runs them inside the try, so
            // a folder that vanishes or is locked comes out as empty.
            return ([.. Directory.EnumerateDirectories(path, "*", options).Order(StringComparer.CurrentCultureIgnoreCase)],
                [.. Directory.EnumerateFiles(path, "*", options).Where(SoundClip.LooksLikeTune).Order(StringComparer.CurrentCultureIgnoreCase)]);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return ([], []);
        }
    }
}

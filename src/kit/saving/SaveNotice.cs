namespace Kestrum;

/// <summary>Tells the player when his progress cannot be written down, and goes away once it can. Also what could not be read at the start.</summary>
public sealed class SaveNotice : Component
{
    const float SecondsToRead = 45;
    const int DiskFullOnUnix = 28, DiskFullOnWindows = unchecked((int)0x80070070);
    const int ReadOnlyOnUnix = 30, ReadOnlyOnWindows = unchecked((int)0x80070013);

    [Authored] SceneObject _panel = null!;
    [Authored] LocalizedTextPrinter _reason = null!;

    bool beginsAnew, isRead = true;

    public void Watch(DataService saves)
    {
        saves.SaveEnded += trouble => ShowTrouble(trouble, saves.Folder.Path);
        saves.Damaged += hasOlder => ShowDamage(hasOlder, saves.Folder.Path);
    }

    void ShowTrouble(Exception? trouble, string folder)
    {
        if (trouble != null) Show(ReasonOf(trouble, folder), folder);
        else if (isRead) _panel.Active = false;
    }

    /// <summary>Of several damaged records, the player hears the worst.</summary>
    void ShowDamage(bool hasOlder, string folder)
    {
        beginsAnew |= !hasOlder;
        Show(beginsAnew ? "save_begins_anew" : "save_older", folder);
        if (isRead) StartRoutine(LetRead());
        isRead = false;
    }

    void Show(string textId, string folder)
    {
        _panel.Active = true;
        _reason.TranslatePrintWithReplace(textId, Label.Plain(folder));
    }

    IEnumerator<Wait> LetRead()
    {
        yield return Wait.RealSeconds(SecondsToRead);
        isRead = true;
        _panel.Active = false;
    }

    static string ReasonOf(Exception trouble, string folder) => trouble switch
    {
        UnauthorizedAccessException or { HResult: ReadOnlyOnUnix or ReadOnlyOnWindows } => "save_folder_locked",
        { HResult: DiskFullOnUnix or DiskFullOnWindows } => "save_disk_full",
        _ when !Directory.Exists(folder) => "save_folder_locked", // nor could it be made
        IOException => "save_failed",
        _ => "save_incomplete", // a record or a thing of the scene has a fault of its own
    };
}

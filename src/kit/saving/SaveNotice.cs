namespace Kestrum;

/// <summary>Tells the player when his progress cannot be written down, and goes away once it can.</summary>
public sealed class SaveNotice : Component
{
    const int DiskFullOnUnix = 28, DiskFullOnWindows = unchecked((int)0x80070070);
    const int ReadOnlyOnUnix = 30, ReadOnlyOnWindows = unchecked((int)0x80070013);

    [Authored] SceneObject _panel = null!;
    [Authored] LocalizedTextPrinter _reason = null!;

    public void Watch(DataService saves) => saves.SaveEnded += trouble => Show(trouble, saves.Folder);

    void Show(Exception? trouble, string folder)
    {
        _panel.Active = trouble != null;
        if (trouble != null) _reason.TranslatePrintWithReplace(ReasonOf(trouble, folder), Label.Plain(folder));
    }

    static string ReasonOf(Exception trouble, string folder) => trouble switch
    {
        UnauthorizedAccessException or { HResult: ReadOnlyOnUnix or ReadOnlyOnWindows } => "save_folder_locked",
        { HResult: DiskFullOnUnix or DiskFullOnWindows } => "save_disk_full",
        _ when !Directory.Exists(folder) => "save_folder_locked", // nor could it be made
        _ => "save_failed",
    };
}

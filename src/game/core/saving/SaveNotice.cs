namespace Kestrum;

/// <summary>Tells the player when his progress cannot be written down, and goes away once it can.</summary>
public sealed class SaveNotice : Component
{
    const int DiskFullOnUnix = 28, DiskFullOnWindows = unchecked((int)0x80070070);

    [Authored] SceneObject _panel = null!;
    [Authored] LocalizedTextPrinter _reason = null!;

    public void Watch(DataService saves) => saves.SaveEnded += Show;

    void Show(Exception? trouble)
    {
        _panel.Active = trouble != null;
        if (trouble != null) _reason.TranslatePrintNow(ReasonOf(trouble));
    }

    static string ReasonOf(Exception trouble) => trouble switch
    {
        UnauthorizedAccessException => "save_folder_locked",
        { HResult: DiskFullOnUnix or DiskFullOnWindows } => "save_disk_full",
        _ => "save_failed",
    };
}

using System.Text;

namespace Kestrum;

/// <summary>
/// What the game has to say, kept beside the saves for a player who wants to tell what went wrong. It stays small, and names
/// neither him nor his folders.
/// </summary>
public sealed class LogFile : IDisposable
{
    const int MostBytes = 256 * 1024;
    const string Name = "log.txt", Older = "log.previous.txt";

    static readonly string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    readonly Log log = Stage.Current.Log;
    readonly Lock gate = new();
    readonly string folder;
    FileStream? file;

    public LogFile(string folder)
    {
        this.folder = folder;
        Begin();
        foreach (Mistake mistake in Stage.Current.Content.Mistakes) Write(mistake.ToString()); // the first screen was read before
        log.Written += Write;
        AppDomain.CurrentDomain.UnhandledException += WriteLast;
    }

    public string Path => System.IO.Path.Combine(folder, Name);

    public void Dispose()
    {
        log.Written -= Write;
        AppDomain.CurrentDomain.UnhandledException -= WriteLast;
        file?.Dispose();
    }

    void Begin() => Try(() =>
    {
        file?.Dispose();
        file = null;
        if (File.Exists(Path)) File.Move(Path, System.IO.Path.Combine(folder, Older), overwrite: true);
        file = new FileStream(Path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
    });

    void Write(string line) => Try(() =>
    {
        if (file?.Length > MostBytes) Begin();
        file?.Write(Encoding.UTF8.GetBytes($"{DateTime.Now:HH:mm:ss} {(home.Length > 1 ? line.Replace(home, "~") : line)}\n"));
    });

    void WriteLast(object sender, UnhandledExceptionEventArgs end) => Write($"The game ended: {end.ExceptionObject}");

    /// <summary>Without a place for it the game plays on; that nothing can be saved either is told elsewhere.</summary>
    void Try(Action step)
    {
        try
        {
            lock (gate) step();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
        }
    }
}

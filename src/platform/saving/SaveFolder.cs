using System.Diagnostics;
using System.Text;

namespace Kestrum.Platform;

/// <summary>
/// Keeps texts on disk, each whole or not at all: a new version is written beside the old one and then takes its place,
/// so that neither a power cut nor a full disk costs what was there. The version before stays as a spare.
/// </summary>
public sealed class SaveFolder(string path) : IDisposable
{
    const string Fresh = ".new", Spare = ".previous", Broken = ".broken";

    /// <summary>Names the texts that are being put in place together, while that goes on.</summary>
    const string Unfinished = "unfinished";
    const string Claimed = "in-use";

    static readonly UTF8Encoding plain = new(encoderShouldEmitUTF8Identifier: false);

    readonly List<string> prepared = [];
    FileStream? claim;
    bool isSettled, lacksRoom;

    public string Path => path;

    /// <summary>How long to wait for a file that another program keeps to itself: virus scanners and copy programs let go of it soon.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(2);

    /// <summary>Where the system keeps what games save.</summary>
    public static SaveFolder OfGame(string game) => new(System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), game));

    /// <summary>
    /// Keeps other games out until this is disposed of; throws a <see cref="SaveFolderInUseException"/> when one was first.
    /// Two that write to one folder undo what the other did.
    /// </summary>
    public void Claim()
    {
        try
        {
            Directory.CreateDirectory(path);
            MakeWay(System.IO.Path.Combine(path, Claimed));
            claim ??= new FileStream(System.IO.Path.Combine(path, Claimed), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException taken) when (SaveFolderInUseException.Means(taken))
        {
            throw new SaveFolderInUseException(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Nobody can write there; the first save tells of it.
        }
    }

    public void Dispose()
    {
        claim?.Dispose();
        claim = null;
    }

    public bool Exists(string name) => System.IO.Path.Exists(FileOf(name));

    /// <summary>Null when there is none. Throws an <see cref="IOException"/> or <see cref="UnauthorizedAccessException"/> when another program keeps it to itself.</summary>
    public string? Read(string name) => ReadFile(FileOf(name));

    /// <summary>The version before the present one, for when that cannot be understood.</summary>
    public string? ReadSpare(string name) => ReadFile(FileOf(name) + Spare);

    /// <summary>Throws an <see cref="IOException"/> or <see cref="UnauthorizedAccessException"/> when the text cannot be kept; what was there stays.</summary>
    public void Write(string name, string text)
    {
        try
        {
            Prepare(name, text);
        }
        finally
        {
            PutInPlace();
        }
    }

    /// <summary>Writes a text without changing what is there yet; throws like <see cref="Write"/>.</summary>
    public void Prepare(string name, string text)
    {
        Directory.CreateDirectory(path);
        if (prepared.Count == 0) File.Delete(FileOf(Unfinished));
        WriteFresh(name, text);
        prepared.Add(name);
    }

    /// <summary>
    /// All that was prepared takes its place together: who is stopped in the middle finds either all of it or nothing. It stays
    /// nothing when the disk had no room for one of the texts. Throws like <see cref="Write"/>.
    /// </summary>
    public void PutInPlace()
    {
        try
        {
            if (lacksRoom) throw new IOException("there is no room for all that belongs together");
            if (prepared.Count > 1)
            {
                WriteFresh(Unfinished, string.Join('\n', prepared));
                File.Move(FileOf(Unfinished) + Fresh, FileOf(Unfinished));
            }
            PutInPlace(prepared);
            if (prepared.Count > 1) File.Delete(FileOf(Unfinished));
        }
        finally
        {
            if (lacksRoom) prepared.ForEach(name => File.Delete(FileOf(name) + Fresh));
            prepared.Clear();
            lacksRoom = false;
        }
    }

    public void Delete(string name)
    {
        File.Delete(FileOf(name));
        File.Delete(FileOf(name) + Spare);
    }

    /// <summary>Keeps a text that cannot be understood out of the way, so that nobody writes over what might be mended.</summary>
    public void PutAside(string name) => PutFileAside(FileOf(name));

    public void PutSpareAside(string name) => PutFileAside(FileOf(name) + Spare);

    /// <summary>The names that end like this, in order.</summary>
    public IEnumerable<string> List(string ending) => Directory.Exists(path)
        ? Directory.EnumerateFiles(path).Select(file => System.IO.Path.GetFileName(file)).Where(name => name.EndsWith(ending, StringComparison.Ordinal)).Order(StringComparer.Ordinal)
        : [];

    string FileOf(string name)
    {
        if (!isSettled)
        {
            isSettled = true;
            FinishLastSave();
        }
        return IsName(name)
            ? System.IO.Path.Combine(path, name)
            : throw new ArgumentException($"'{name}' is no name for a file", nameof(name));
    }

    static bool IsName(string text) => text.AsSpan().IndexOfAny(System.IO.Path.GetInvalidFileNameChars()) < 0 && text is not ("" or "." or "..");

    /// <summary>Somebody may have ended the game while its texts took their places. The list itself may be damaged.</summary>
    void FinishLastSave()
    {
        if (Directory.Exists(path))
            foreach (string folder in Directory.GetDirectories(path, $"*{Fresh}")) MakeWay(folder);
        if (ReadFile(FileOf(Unfinished)) is not { } names) return;
        PutInPlace([.. names.Split('\n').Where(name => IsName(name) && File.Exists(FileOf(name) + Fresh))]);
        File.Delete(FileOf(Unfinished));
    }

    /// <summary>One that is held by somebody keeps no other back.</summary>
    void PutInPlace(List<string> names)
    {
        Exception? trouble = null;
        foreach (string name in names)
            try
            {
                string file = FileOf(name);
                MakeWay(file);
                MakeWay(file + Spare);
                // Replace links the spare first, so there is no moment without a file.
                if (File.Exists(file)) File.Replace(file + Fresh, file, file + Spare);
                else File.Move(file + Fresh, file);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                trouble ??= exception;
            }
        if (trouble != null) throw trouble;
    }

    void WriteFresh(string name, string text)
    {
        string fresh = FileOf(name) + Fresh;
        try
        {
            using var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
            stream.Write(plain.GetBytes(text));
            stream.Flush(flushToDisk: true);
        }
        catch (IOException)
        {
            lacksRoom = true;
            File.Delete(fresh); // half a text only takes more of it
            throw;
        }
    }

    static void PutFileAside(string file)
    {
        if (File.Exists(file)) File.Move(file, AsideOf(file));
    }

    /// <summary>Copy programs and curious people leave folders where a text belongs. Nobody may be kept out by one.</summary>
    static void MakeWay(string file)
    {
        if (Directory.Exists(file)) Directory.Move(file, AsideOf(file));
    }

    static string AsideOf(string file)
    {
        string aside = file + Broken;
        for (int number = 2; System.IO.Path.Exists(aside); number++) aside = $"{file}{Broken}{number}";
        return aside;
    }

    string? ReadFile(string file)
    {
        for (long begun = Stopwatch.GetTimestamp(); ; Thread.Sleep(20))
            try
            {
                MakeWay(file);
                return System.IO.Path.Exists(file) ? File.ReadAllText(file) : null;
            }
            catch (Exception held) when (held is IOException or UnauthorizedAccessException && Stopwatch.GetElapsedTime(begun) < Patience)
            {
            }
    }
}

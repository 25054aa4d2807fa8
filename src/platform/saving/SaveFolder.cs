using System.Text;

namespace Kestrum.Platform;

/// <summary>
/// Keeps texts on disk, each whole or not at all: a new version is written beside the old one and then takes its place,
/// so that neither a power cut nor a full disk costs what was there. The version before stays as a spare.
/// </summary>
public sealed class SaveFolder(string path)
{
    const string Fresh = ".new", Spare = ".previous", Broken = ".broken";

    static readonly UTF8Encoding plain = new(encoderShouldEmitUTF8Identifier: false);

    public string Path => path;

    /// <summary>Where the system keeps what games save.</summary>
    public static SaveFolder OfGame(string game) => new(System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), game));

    public bool Exists(string name) => File.Exists(FileOf(name));

    /// <summary>Null when there is none.</summary>
    public string? Read(string name) => ReadFile(FileOf(name));

    /// <summary>The version before the present one, for when that cannot be understood.</summary>
    public string? ReadSpare(string name) => ReadFile(FileOf(name) + Spare);

    /// <summary>Throws an <see cref="IOException"/> or <see cref="UnauthorizedAccessException"/> when the text cannot be kept; what was there stays.</summary>
    public void Write(string name, string text)
    {
        Directory.CreateDirectory(path);
        string file = FileOf(name), fresh = file + Fresh;
        try
        {
            using var stream = new FileStream(fresh, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
            stream.Write(plain.GetBytes(text));
            stream.Flush(flushToDisk: true);
        }
        catch (IOException)
        {
            File.Delete(fresh); // half a text only takes room on a full disk
            throw;
        }
        // Replace links the spare first, so there is no moment without a file.
        if (File.Exists(file)) File.Replace(fresh, file, file + Spare);
        else File.Move(fresh, file);
    }

    public void Delete(string name)
    {
        File.Delete(FileOf(name));
        File.Delete(FileOf(name) + Spare);
    }

    /// <summary>Keeps a text that cannot be understood out of the way, so that nobody writes over what might be mended.</summary>
    public void PutAside(string name)
    {
        if (Exists(name)) File.Move(FileOf(name), FileOf(name) + Broken, overwrite: true);
    }

    /// <summary>The names that end like this, in order.</summary>
    public IEnumerable<string> List(string ending) => Directory.Exists(path)
        ? Directory.EnumerateFiles(path).Select(file => System.IO.Path.GetFileName(file)).Where(name => name.EndsWith(ending, StringComparison.Ordinal)).Order(StringComparer.Ordinal)
        : [];

    string FileOf(string name) => name.AsSpan().IndexOfAny(System.IO.Path.GetInvalidFileNameChars()) < 0 && name is not ("." or "..")
        ? System.IO.Path.Combine(path, name)
        : throw new ArgumentException($"'{name}' is no name for a file", nameof(name));

    static string? ReadFile(string file) => File.Exists(file) ? File.ReadAllText(file) : null;
}

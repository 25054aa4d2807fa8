using System.Security.Cryptography;
using System.Text.Json;

namespace Kestrum;

/// <summary>
/// Keeps the player signed in. It lies beside the records, not in them, since those travel; and its key lies elsewhere, so that
/// nobody gets into an account who is given a copy of the saves.
/// </summary>
public sealed class SessionFile(string folder, string keyFolder)
{
    const string Name = "session", KeyName = "session.key";
    const int KeyBytes = 32;

    static readonly int nonceBytes = AesGcm.NonceByteSizes.MaxSize, tagBytes = AesGcm.TagByteSizes.MaxSize;

    readonly Lock gate = new();

    /// <summary>Null when nobody is signed in, or when that cannot be told any more.</summary>
    public Session? Read()
    {
        try
        {
            string file = Path.Combine(folder, Name);
            if (!File.Exists(file) || Key(mayMake: false) is not { } key) return null;
            byte[] all = File.ReadAllBytes(file);
            if (all.Length < nonceBytes + tagBytes) return null;
            var text = new byte[all.Length - nonceBytes - tagBytes];
            using var cipher = new AesGcm(key, tagBytes);
            cipher.Decrypt(all.AsSpan(0, nonceBytes), all.AsSpan(nonceBytes + tagBytes), all.AsSpan(nonceBytes, tagBytes), text);
            return JsonSerializer.Deserialize<Session>(text) is { Who.Session: not null, Sent: not null } session ? session : null;
        }
        catch (Exception trouble) when (IsOfFile(trouble) || trouble is CryptographicException or JsonException)
        {
            return null;
        }
    }

    /// <summary>False when it holds only until the game ends.</summary>
    public bool Write(Session? session)
    {
        lock (gate)
            try
            {
                string file = Path.Combine(folder, Name);
                if (session == null)
                {
                    File.Delete(file);
                    return true;
                }
                byte[] text = JsonSerializer.SerializeToUtf8Bytes(session);
                var all = new byte[nonceBytes + tagBytes + text.Length];
                RandomNumberGenerator.Fill(all.AsSpan(0, nonceBytes));
                using var cipher = new AesGcm(Key(mayMake: true)!, tagBytes);
                cipher.Encrypt(all.AsSpan(0, nonceBytes), text, all.AsSpan(nonceBytes + tagBytes), all.AsSpan(nonceBytes, tagBytes));
                WriteOwn(file + ".new", all);
                File.Move(file + ".new", file, overwrite: true);
                return true;
            }
            catch (Exception trouble) when (IsOfFile(trouble))
            {
                return false;
            }
    }

    byte[]? Key(bool mayMake)
    {
        string file = Path.Combine(keyFolder, KeyName);
        if (File.Exists(file) && File.ReadAllBytes(file) is { Length: KeyBytes } key) return key;
        if (!mayMake) return null;
        Directory.CreateDirectory(keyFolder);
        WriteOwn(file, RandomNumberGenerator.GetBytes(KeyBytes));
        return File.ReadAllBytes(file);
    }

    /// <summary>For nobody else on this computer.</summary>
    static void WriteOwn(string file, byte[] bytes)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, Share = FileShare.None };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var stream = new FileStream(file, options);
        stream.Write(bytes);
    }

    static bool IsOfFile(Exception trouble) => trouble is IOException or UnauthorizedAccessException;
}

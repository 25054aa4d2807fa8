using System.Security.Cryptography;
using System.Text;

namespace Kestrum.Online;

/// <summary>What a new password must be. Old ones still open the door.</summary>
static class PasswordRules
{
    const int Shortest = 8, DigestLetters = 10;

    /// <summary>The three thousand that most people take, by the popularity list of zxcvbn (MIT). As digests, since many are nothing to read.</summary>
    static readonly Lazy<HashSet<string>> common = new(static () =>
    {
        using var list = new StreamReader(typeof(PasswordRules).Assembly.GetManifestResourceStream("common_passwords.txt")!);
        return [.. list.ReadToEnd().Split('\n')];
    });

    public static bool IsWeak(string password, string email)
    {
        string plain = password.Trim().ToLowerInvariant();
        return plain.Length < Shortest || plain.Distinct().Count() < 4 || plain == email || plain.Replace(email[..email.IndexOf('@')], "").Length < Shortest / 2
            || common.Value.Contains(Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(plain)))[..DigestLetters]);
    }
}

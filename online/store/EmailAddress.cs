using System.Globalization;
using System.Text;

namespace Kestrum.Online;

/// <summary>Nobody has two accounts by writing his address in capitals, and none that looks like somebody else's by letters that cannot be seen.</summary>
static class EmailAddress
{
    const int Longest = 254;

    /// <summary>Letters by their kind, and yet nothing to see.</summary>
    static readonly Rune[] fillers = [new(0x115F), new(0x1160), new(0x17B4), new(0x17B5), new(0x034F), new(0x2800), new(0x180B), new(0x180C), new(0x180D), new(0x180F)];

    /// <summary>Null when it cannot be one.</summary>
    public static string? Read(string written)
    {
        if (written.Length > 2 * Longest || !IsWhole(written)) return null;
        string address = written.Trim().Normalize(NormalizationForm.FormKC).ToLowerInvariant();
        int at = address.IndexOf('@');
        return address.Length is >= 6 and <= Longest && at > 0 && address.LastIndexOf('.') > at && address.EnumerateRunes().All(IsVisible) ? address : null;
    }

    static bool IsVisible(Rune letter) => !fillers.Contains(letter) && letter.Value is not (>= 0xFE00 and <= 0xFE0F or >= 0xE0100 and <= 0xE01EF)
        && Rune.GetUnicodeCategory(letter) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.Surrogate or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned
            or UnicodeCategory.SpaceSeparator or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator);

    /// <summary>Half a letter cannot be brought into one form.</summary>
    static bool IsWhole(string text)
    {
        for (int i = 0; i < text.Length; i++)
            if (char.IsSurrogate(text[i]) && (i + 1 == text.Length || !char.IsSurrogatePair(text[i], text[++i]))) return false;
        return true;
    }
}

using System.Globalization;

namespace Kestrum;

/// <summary>What the keys of a <see cref="ScreenKeyboard"/> do to a text. Korean letters join to syllables; Hindi vowels look different where a word begins, which is what their key for large letters is for.</summary>
static class TypedLetters
{
    const char FirstSyllable = '가', LastSyllable = '힣';
    const string Beginnings = "ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ", Vowels = "ㅏㅐㅑㅒㅓㅔㅕㅖㅗㅘㅙㅚㅛㅜㅝㅞㅟㅠㅡㅢㅣ", Ends = " ㄱㄲㄳㄴㄵㄶㄷㄹㄺㄻㄼㄽㄾㄿㅀㅁㅂㅄㅅㅆㅇㅈㅊㅋㅌㅍㅎ";

    /// <summary>One letter, and the two keys that write it.</summary>
    static readonly string[] pairs = ["ㅘㅗㅏ", "ㅙㅗㅐ", "ㅚㅗㅣ", "ㅝㅜㅓ", "ㅞㅜㅔ", "ㅟㅜㅣ", "ㅢㅡㅣ", "ㄳㄱㅅ", "ㄵㄴㅈ", "ㄶㄴㅎ", "ㄺㄹㄱ", "ㄻㄹㅁ", "ㄼㄹㅂ", "ㄽㄹㅅ", "ㄾㄹㅌ", "ㄿㄹㅍ", "ㅀㄹㅎ", "ㅄㅂㅅ"];

    /// <summary>Pairs of what a key writes by itself and together with the one for large letters.</summary>
    const string SecondLetters = "ㅂㅃㅈㅉㄷㄸㄱㄲㅅㅆㅐㅒㅔㅖ\u093eआ\u093fइ\u0940ई\u0941उ\u0942ऊ\u0943ऋ\u0947ए\u0948ऐ\u094bओ\u094cऔ\u094dअ\u0902\u0903\u0901\u093c";

    public static bool HasLarge(char sign) => Large(sign) != sign;

    public static char Large(char sign)
    {
        int at = SecondLetters.IndexOf(sign);
        return at >= 0 && at % 2 == 0 ? SecondLetters[at + 1] : char.ToUpper(sign, RLM.Culture);
    }

    public static string Add(string text, string sign) =>
        text != "" && sign is [var letter] && (Beginnings.Contains(letter) || Vowels.Contains(letter)) ? text[..^1] + Join(KeysOf(text[^1]) + sign) : text + sign;

    /// <summary>Takes back one key; pictures of several signs go as a whole.</summary>
    public static string Erase(string text)
    {
        if (text == "") return "";
        if (text[^1] is >= FirstSyllable and <= LastSyllable) return text[..^1] + Join(KeysOf(text[^1])[..^1]);
        if (CharUnicodeInfo.GetUnicodeCategory(text[^1]) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark && text[^1] < '\u2000') return text[..^1];
        var elements = new StringInfo(text);
        return elements.LengthInTextElements > 1 ? elements.SubstringByTextElements(0, elements.LengthInTextElements - 1) : "";
    }

    static string KeysOf(char letter)
    {
        if (letter is < FirstSyllable or > LastSyllable) return KeysOfPair(letter);
        int number = letter - FirstSyllable;
        char end = Ends[number % Ends.Length];
        return Beginnings[number / Ends.Length / Vowels.Length] + KeysOfPair(Vowels[number / Ends.Length % Vowels.Length]) + (end == ' ' ? "" : KeysOfPair(end));
    }

    static string KeysOfPair(char letter) => Array.Find(pairs, pair => pair[0] == letter)?[1..] ?? letter.ToString();

    static string Join(string keys)
    {
        if (keys.Length < 2) return keys;
        if (!Beginnings.Contains(keys[0]) || !Vowels.Contains(keys[1])) return keys[0] + Join(keys[1..]);

        int at = 1;
        char vowel = Take(keys, ref at), end = ' ';
        // A letter in front of the next vowel begins the next syllable.
        if (IsEnd(keys, at)) end = IsEnd(keys, at + 1) ? Take(keys, ref at) : keys[at++];
        return (char)(FirstSyllable + (Beginnings.IndexOf(keys[0]) * Vowels.Length + Vowels.IndexOf(vowel)) * Ends.Length + Ends.IndexOf(end)) + Join(keys[at..]);
    }

    /// <summary>The letter that two keys make together, or that of one.</summary>
    static char Take(string keys, ref int at)
    {
        string rest = keys[at..];
        string? pair = Array.Find(pairs, pair => rest.StartsWith(pair[1..], StringComparison.Ordinal));
        at += pair == null ? 1 : 2;
        return pair?[0] ?? rest[0];
    }

    static bool IsEnd(string keys, int at) => at < keys.Length && Ends.Contains(keys[at]) && !(at + 1 < keys.Length && Vowels.Contains(keys[at + 1]));
}

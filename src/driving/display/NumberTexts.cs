using System.Globalization;

namespace Kestrum;

/// <summary>Numbers behind their names. Each text is made once, as numbers come back: garbage would make the car stutter that one wants to watch.</summary>
sealed class NumberTexts
{
    readonly Dictionary<(string Whose, string Name, int Number), string> wholes = [], hundredths = [];
    readonly Dictionary<(string Name, string Value), string> words = [];

    public string Whole(string name, float value) => Find(wholes, "", name, value, "F0", 1);
    public string Exact(string name, float value, string whose = "") => Find(hundredths, whose, name, value, "F2", 100);

    public string Word(string name, string value)
    {
        if (!words.TryGetValue((name, value), out string? text)) words.Add((name, value), text = name + value);
        return text;
    }

    static string Find(Dictionary<(string, string, int), string> made, string whose, string name, float value, string format, int parts)
    {
        int number = (int)MathF.Round(value * parts, MidpointRounding.AwayFromZero);
        if (!made.TryGetValue((whose, name, number), out string? text))
            made.Add((whose, name, number), text = whose + name + (number / (double)parts).ToString(format, CultureInfo.InvariantCulture));
        return text;
    }
}

using System.Text;

namespace Kestrum;

/// <summary>A whole room as a line of letters: its name and all rounds in it. What comes in may be anything.</summary>
public static class RoomCode
{
    const string Mark = "room";
    const char Between = '.';
    const int MostLetters = 12_000;

    public static string Write(RegattaRoom room, string name) =>
        string.Join(Between, [Mark, Convert.ToBase64String(Encoding.UTF8.GetBytes(name)).TrimEnd('=').Replace('+', '-').Replace('/', '_'), .. room.rounds]);

    /// <summary>Null when it is something else.</summary>
    public static RegattaRoom? Read(string code)
    {
        if (code.Length > MostLetters) return null;
        string[] parts = string.Concat(code.Where(static letter => !char.IsWhiteSpace(letter))).Split(Between);
        if (parts is not [Mark, var name, .. { Length: > 0 and <= RegattaRoom.Most } rounds] || ReadName(name) is not { } shown) return null;
        return rounds.All(static round => RoundCode.Read(round) != null) ? new RegattaRoom { name = shown, rounds = [.. rounds.Distinct()] } : null;
    }

    static string? ReadName(string letters)
    {
        byte[] bytes = new byte[letters.Length];
        letters = letters.Replace('-', '+').Replace('_', '/');
        return Convert.TryFromBase64String(letters.PadRight((letters.Length + 3) / 4 * 4, '='), bytes, out int length) ? RoundCode.CleanName(Encoding.UTF8.GetString(bytes, 0, length)) : null;
    }
}

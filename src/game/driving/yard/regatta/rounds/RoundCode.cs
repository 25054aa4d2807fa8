namespace Kestrum;

/// <summary>A round as a line of letters that friends can send each other. What comes in may be anything.</summary>
public static class RoundCode
{
    const byte Version = 1;
    const float Grain = 0.25f; // metres
    const int LongestName = 20, MostPlaces = 200, MostLetters = 1000;

    public static string Write(RegattaRound round)
    {
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(Version);
        writer.Write(round.name.Length > LongestName ? round.name[..LongestName] : round.name);
        writer.Write((ushort)(round.seconds * 100));
        writer.Write((byte)round.way.Count);
        // Steps are counted from where the last ones really led, so that no error grows.
        (int x, int y, int z) = (0, 0, 0);
        foreach (Vector3 place in round.way)
        {
            x += Step(place.X, x);
            y += Step(place.Y, y);
            z += Step(place.Z, z);
        }
        writer.Write(SumOf(bytes.ToArray()));
        return Convert.ToBase64String(bytes.ToArray()).TrimEnd('=').Replace('+', '-').Replace('/', '_');

        int Step(float to, int from)
        {
            sbyte step = (sbyte)Math.Clamp((int)MathF.Round(to / Grain) - from, sbyte.MinValue, sbyte.MaxValue);
            writer.Write(step);
            return step;
        }
    }

    /// <summary>Null when it is something else.</summary>
    public static RegattaRound? Read(string code)
    {
        string letters = string.Concat(code.Where(static letter => !char.IsWhiteSpace(letter))).Replace('-', '+').Replace('_', '/');
        byte[] bytes = new byte[MostLetters];
        if (letters.Length > MostLetters || !Convert.TryFromBase64String(letters.PadRight((letters.Length + 3) / 4 * 4, '='), bytes, out int length) || length < 2) return null;
        if (SumOf(bytes.AsSpan(0, length - 1)) != bytes[length - 1]) return null;
        try
        {
            return Read(new BinaryReader(new MemoryStream(bytes, 0, length - 1)));
        }
        catch (Exception exception) when (exception is IOException or FormatException or ArgumentException)
        {
            return null; // it ends too early, or its name is none
        }
    }

    static RegattaRound? Read(BinaryReader reader)
    {
        if (reader.ReadByte() != Version) return null;
        var round = new RegattaRound { name = CleanName(reader.ReadString()) };
        round.seconds = reader.ReadUInt16() / 100f;
        int count = reader.ReadByte();
        if (round.name == "" || count is < 2 or > MostPlaces) return null;
        Vector3 place = default;
        for (int i = 0; i < count; i++) round.way.Add(place += new Vector3(reader.ReadSByte(), reader.ReadSByte(), reader.ReadSByte()) * Grain);
        return round;
    }

    /// <summary>As somebody else may write it on this player's screen.</summary>
    internal static string CleanName(string name) => Label.Plain(string.Concat(name.Where(static letter => !char.IsControl(letter)).Take(LongestName)));

    static byte SumOf(ReadOnlySpan<byte> bytes)
    {
        byte sum = 0;
        foreach (byte one in bytes) sum = (byte)(sum * 31 + one + 1);
        return sum;
    }
}

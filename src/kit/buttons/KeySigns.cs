namespace Kestrum;

/// <summary>What stands on the player's own keys, for the signs on the screen.</summary>
public static class KeySigns
{
    static readonly Dictionary<string, Key> named = new()
    {
        ["Space"] = Key.Space, ["Shift"] = Key.LeftShift, ["Ctrl"] = Key.LeftControl, ["Tab"] = Key.Tab, ["PgUp"] = Key.PageUp, ["PgDn"] = Key.PageDown,
    };

    /// <summary>Of one or more keys, such as "W A S D". What is no key, such as the mouse, stays as it is.</summary>
    public static string Of(string keys) => string.Join(' ', keys.Split(' ').Select(Sign));

    /// <summary>Of the device in the player's hands; empty for fingers.</summary>
    public static string Now(string keyboard, string pad) => Stage.Current.Input.Device switch { InputDevice.Gamepad => pad, InputDevice.Touch => "", _ => Of(keyboard) };

    /// <summary>In a frame, as on the buttons: one letter alone reads like a word.</summary>
    public static string After(string words, string keyboard, string pad) => Now(keyboard, pad) is { Length: > 0 } key ? $"{words} [{key}]" : words;

    public static Key? KeyOf(string sign) =>
        named.TryGetValue(sign, out Key key) ? key : sign is [>= 'A' and <= 'Z'] ? (Key)sign[0] : null;

    static string Sign(string sign)
    {
        if (KeyOf(sign) is not { } key) return RLM.Translate(sign);
        KeyLayout layout = Stage.Current.Input.Layout;
        Key place = layout.PlaceOf(key);
        return layout.LetterOn(place)?.ToString() ?? RLM.Translate(NameOf(place));
    }

    static string NameOf(Key place)
    {
        foreach ((string name, Key key) in named)
            if (key == place)
                return name;
        return place.ToString();
    }
}

namespace Kestrum.Platform;

/// <summary>
/// Where the player has put what, and what stands on his keys. The game names keys by their place on an American keyboard;
/// what they are called on this one shows while somebody types.
/// </summary>
public sealed class KeyLayout
{
    readonly Key[] places = [.. Enumerable.Range(0, Input.KeyCount).Select(key => (Key)key)], meanings = [.. Enumerable.Range(0, Input.KeyCount).Select(key => (Key)key)];
    readonly Dictionary<Key, char> letters = [];

    /// <summary>Grows with every change.</summary>
    public int Version { get; private set; }

    /// <summary>What was learned, to be kept for the next start.</summary>
    public IReadOnlyDictionary<Key, char> Letters => letters;

    public char? LetterOn(Key place) => letters.TryGetValue(place, out char letter) ? letter : null;

    public Key PlaceOf(Key meaning) => places[(int)meaning];
    public Key MeaningOf(Key place) => meanings[(int)place];

    /// <summary>Whatever was there moves to where this came from, so that nothing is left without a key.</summary>
    public void Put(Key meaning, Key place)
    {
        (Key before, Key other) = (PlaceOf(meaning), MeaningOf(place));
        (places[(int)meaning], places[(int)other]) = (place, before);
        (meanings[(int)place], meanings[(int)before]) = (meaning, other);
        Version++;
    }

    public void Learn(Key place, char letter)
    {
        letter = char.ToUpperInvariant(letter);
        // With a letter held down, its next one may come just when another key is pressed that has none.
        if (place is Key.Space or >= Key.Escape || !char.IsLetter(letter) || letters.GetValueOrDefault(place) == letter) return;
        letters[place] = letter;
        Version++;
    }
}

namespace Kestrum;

/// <summary>How the player likes to steer, walk and look.</summary>
[SavedAs("Kestrum.ControlSaves", StaysHere = true)]
public sealed class ControlSaves
{
    public const float NarrowestView = 50, WidestView = 80;

    const float UsualFieldOfView = 62;

    /// <summary>Ahead is down, as in an aeroplane.</summary>
    public bool invertsLook;

    /// <summary>On foot, in degrees from top to bottom.</summary>
    public float fieldOfView = UsualFieldOfView;

    /// <summary>What he has put on another key, and where.</summary>
    public readonly Dictionary<Key, Key> keys = [];

    /// <summary>What stands on his keys.</summary>
    public readonly Dictionary<Key, char> letters = [];

    public static ControlSaves Of(DataService data) => data.GetOrLoad<ControlSaves>();

    public void Apply(Input input)
    {
        input.InvertsLook = invertsLook;
        Apply(input.Layout);
    }

    /// <summary>Each key that moved was put there once; to put it again leaves it where it is.</summary>
    public void Apply(KeyLayout layout)
    {
        foreach ((Key meaning, Key place) in keys)
            if (Enum.IsDefined(meaning) && Enum.IsDefined(place) && layout.PlaceOf(meaning) != place)
                layout.Put(meaning, place);
        foreach ((Key place, char letter) in letters) layout.Learn(place, letter);
    }

    public void Remember(KeyLayout layout)
    {
        keys.Clear();
        foreach (Key key in Enum.GetValues<Key>())
            if (layout.PlaceOf(key) != key)
                keys[key] = layout.PlaceOf(key);
        foreach ((Key place, char letter) in layout.Letters) letters[place] = letter;
    }
}

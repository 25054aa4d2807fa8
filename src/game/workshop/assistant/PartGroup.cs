namespace Kestrum;

/// <summary>Parts that belong together, and how the car answers when the last of them is tight.</summary>
[Authored]
public sealed class PartGroup
{
    /// <summary>What Benno has to say about it.</summary>
    [KeyField] public string word = "";

    /// <summary>Those that a car does not have do not count.</summary>
    public List<string> places = [];
    public SoundID? sound;
    public bool blinks;

    /// <summary>So fast the body goes down on its springs, in meters a second, before it comes up again.</summary>
    public float lands = 0.25f;
}

namespace Kestrum;

/// <summary>Times of the help that the player can ask for, in seconds.</summary>
public sealed class HintConfig : Config
{
    /// <summary>Of each part, and between the starts of two.</summary>
    public float autoAssembleFlyTime, autoAssembleNextDelay;

    /// <summary>How long the loose parts stay marked.</summary>
    public float duration;

    /// <summary>What a sponsor gives to who has no hints left.</summary>
    public int hintsForSponsor;
}

namespace Kestrum;

/// <summary>Times of the help that the player can ask for, in seconds.</summary>
public sealed class HintConfig : Asset
{
    /// <summary>Of each part, and between the starts of two.</summary>
    public float autoAssembleFlyTime = 0.25f, autoAssembleNextDelay = 0.05f;

    /// <summary>How long the loose parts stay marked.</summary>
    public float duration = 30;

    /// <summary>What a sponsor fits for who has no auto-assemble left.</summary>
    public int partsForSponsor = 3;
}

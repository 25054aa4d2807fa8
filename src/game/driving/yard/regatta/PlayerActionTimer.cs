namespace Kestrum;

/// <summary>Runs out when a player has done nothing for a while.</summary>
public sealed class PlayerActionTimer
{
    public const float MaxActionTimer = 15; // seconds

    float left = MaxActionTimer;

    public void Refresh() => left = MaxActionTimer;

    /// <summary>True when it has run out.</summary>
    public bool Step(float seconds) => (left -= seconds) <= 0;
}

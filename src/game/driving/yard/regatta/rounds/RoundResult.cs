namespace Kestrum;

/// <summary>How a round of the regatta ended. What it pays is the player's already.</summary>
/// <param name="Seconds">Until the ball was in.</param>
/// <param name="Best">Of all his rounds, with this one.</param>
/// <param name="Missed">The time for which there was something to win, where he needed longer.</param>
/// <param name="Order">Who was in when, the player under his own name. Whoever is still under way is as fast as he was then.</param>
public sealed record RoundResult(int Place, float Seconds, float Best, bool IsBest, float Money, string? Missed, List<(string Name, float Seconds)> Order);

namespace Kestrum;

/// <summary>What came into the purse, or went out of it when it is less than nothing.</summary>
/// <param name="ForWhat">As the player reads it beside the sum.</param>
public sealed record MoneyChange(float Money, string ForWhat);

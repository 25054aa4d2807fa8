namespace Kestrum;

/// <summary>Something that the player did not ask for. The first text is what it is, the second why just now.</summary>
public sealed record ShopOffer(ShopContent Good, string Reason);

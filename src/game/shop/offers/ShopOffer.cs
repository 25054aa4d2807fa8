namespace Kestrum;

/// <summary>Something that the player did not ask for, and why it comes just now.</summary>
public sealed record ShopOffer(string Id, string Title, string Reason, string Inside, Sprite? Photo, float Price, Action<Action<EPurchaseResult>> Buy);

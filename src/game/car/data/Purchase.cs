namespace Kestrum;

/// <summary>How a purchase went, for all that is sold.</summary>
public readonly record struct Purchase(EPurchaseResult result, MoneyTransaction transaction = default);

public readonly record struct MoneyTransaction(float oldAmount, float newAmount, float difference);

public enum EPurchaseResult { Failed, Success, NotEnoughMoney, AlreadyPurchased, Locked, FailedToFindID }

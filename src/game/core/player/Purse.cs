namespace Kestrum;

/// <summary>The player's money. It changes nowhere else, so that nothing is sold on credit.</summary>
public sealed class Purse(WorldData data) : IHanded<Purse>
{
    static Purse IHanded<Purse>.ToHand => GameWorld.GetOrMake().purse;

    public float Money => data.gpd.moneyAmount;

    /// <summary>Beside it stands what for. Null until some came or went.</summary>
    public MoneyChange? Latest { get; private set; }

    long changedAt;
    bool isUntold;

    /// <param name="forWhat">Empty where something else on the screen says the sum: it is told once.</param>
    public void Earn(float money, string forWhat = "") => Change(money, forWhat);

    /// <summary>False, and nothing is taken, when the money does not reach.</summary>
    public bool TryPay(float price, string forWhat = "")
    {
        if (Money < price) return false;
        Change(-price, forWhat);
        return true;
    }

    /// <summary>It came already, but he went on before he could read what for: he reads it where he arrives.</summary>
    public void TellLater(float money, string forWhat) => (Latest, isUntold) = (new MoneyChange(money, forWhat), true);

    /// <summary>What a screen that opens need not tell any more.</summary>
    public MoneyChange? TakeTold()
    {
        MoneyChange? told = isUntold ? null : Latest;
        isUntold = false;
        return told;
    }

    void Change(float money, string forWhat)
    {
        if (money == 0) return;
        data.gpd.moneyAmount += money;
        if (forWhat == "") return;
        // Who hands over five things at once reads what all five have brought.
        long now = Stage.Current.Clock.Frame;
        Latest = new MoneyChange(now == changedAt && Latest?.ForWhat == forWhat ? Latest.Money + money : money, forWhat);
        changedAt = now;
    }
}

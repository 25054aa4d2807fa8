namespace Kestrum;

/// <summary>
/// What the player gets for something, as content writes it: { "money": 4000, "hints": 2 }. Whoever rewards him gives one
/// of these, so that everything he gets arrives, looks and reads the same.
/// </summary>
[Authored]
public sealed record Reward
{
    [MainField] public float money;
    public float hints, experience;
    public int energy, autoAssemble;
    public CouponType coupon;
    public int couponCount = 1;
    public ECarID car = ECarID.None;

    /// <summary>The first car that he does not own. Who owns them all gets this much money instead; 0 brings no car.</summary>
    public float nextCarOrMoney;

    static GameWorld World => GameWorld.Self;

    /// <summary>Of the best thing in it.</summary>
    public Sprite Icon => Things.LastOrDefault().Type is var best && best == ERewardType.Coupon ? World.coupons[coupon].sprite : World.uiDb.rewardIcons[best];

    /// <summary>A line for each thing.</summary>
    public string Text => string.Join('\n', Things.Select(static thing => RLM.TranslateInsert($"reward_{thing.Type}", thing.Amount)));

    IEnumerable<(ERewardType Type, string Amount)> Things
    {
        get
        {
            if (experience > 0) yield return (ERewardType.Experience, Number(experience));
            if (energy > 0) yield return (ERewardType.Energy, Number(energy));
            if (hints > 0) yield return (ERewardType.Hints, Number(hints));
            if (autoAssemble > 0) yield return (ERewardType.AutoAssemble, Number(autoAssemble));
            if (money > 0) yield return (ERewardType.Money, Number(money));
            if (coupon != CouponType.None) yield return (ERewardType.Coupon, CouponText);
            if (car != ECarID.None) yield return (ERewardType.Car, World.carsDb.meta[car].viewName);
            else if (nextCarOrMoney > 0) yield return (ERewardType.Car, RLM.Translate("reward_next_car"));
        }
    }

    /// <summary>Only the best thing in it, for where its icon stands beside it.</summary>
    public string ShortText => Things.LastOrDefault().Amount ?? "";

    string CouponText => $"{RLM.Translate(World.coupons[coupon].name)}{(couponCount > 1 ? $" \u00d7{couponCount}" : "")}";

    /// <summary>So many times as much of everything that can be counted.</summary>
    public Reward Times(float factor) => this with
    {
        money = money * factor,
        hints = MathF.Round(hints * factor),
        experience = experience * factor,
        energy = (int)MathF.Round(energy * factor),
        autoAssemble = (int)MathF.Round(autoAssemble * factor),
        couponCount = (int)MathF.Round(couponCount * factor),
    };

    /// <param name="forWhat">Stands beside its money. Empty where the sum is told already.</param>
    /// <returns>What he got in the end: the very car, or the money instead.</returns>
    public Reward Give(GameWorld world, string forWhat = "")
    {
        if (nextCarOrMoney > 0) return WithNextCar(world).Give(world, forWhat);

        GlobalPlayerData player = world.Data.gpd;
        world.purse.Earn(money, forWhat);
        player.AddExperience(experience);
        player.AddEnergy(energy);
        if (hints > 0) player.AddHints(hints);
        if (autoAssemble > 0) player.AddAutoAssemblePoints(autoAssemble);
        if (coupon != CouponType.None) player.GetCouponsAllSaves().AddCoupons(coupon, couponCount);
        if (CarsDataService.GetCarData(world, car) is { } won) won.isPurchased = true;
        return this;
    }

    Reward WithNextCar(GameWorld world)
    {
        foreach (CarSpritePair next in world.unlockableCarsDb.cars)
            if (!CarsDataService.GetCarData(world, next.carID)!.isPurchased)
                return this with { car = next.carID, nextCarOrMoney = 0 };
        return this with { money = money + nextCarOrMoney, nextCarOrMoney = 0 };
    }

    static string Number(float amount) => amount.ToString("N0", RLM.Culture);
}

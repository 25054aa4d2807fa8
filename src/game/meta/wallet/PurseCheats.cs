namespace Kestrum;

[Cheats("Player", "money"), Owned]
static class PurseCheats
{
    static GameWorld World => GameWorld.Self;
    static GlobalPlayerData Player => World.Data.gpd;

    public static string Money(float amount = 1000)
    {
        World.purse.Earn(amount);
        return Left();
    }

    public static string NoMoney()
    {
        World.purse.TryPay(World.purse.Money);
        return Left();
    }

    [Icon("energy")] public static string Energy(int points = 10) => $"{Player.AddEnergy(points)} energy";
    [Icon("hint")] public static string Hints(int count = 1) => $"{Player.AddHints(count)} hints";
    [Icon("auto-assemble")] public static string AutoAssembles(int count = 1) => $"{Player.AddAutoAssemblePoints(count)} auto-assembles";

    [Icon("experience")]
    public static string Experience(int points = 500)
    {
        new Reward { experience = points }.Give(World);
        return $"level {Player.playerLevel}, {Player.playerExp} experience";
    }

    [Icon("coupon")] public static void Coupon(CouponType coupon, int count = 1) => new Reward { coupon = coupon, couponCount = count }.Give(World);

    /// <summary>What the player has on this day.</summary>
    [Happens]
    public static string Balance()
    {
        var coupons = Player.GetCouponsAllSaves().allCoupons.Where(static coupon => coupon.Value.count > 0).Select(static coupon => $"{coupon.Value.count} {coupon.Key}");
        int cars = World.carsDb.meta.Count(static car => car.Value.visibleInShop && CarOffers.StateOf(World, car.Key) == ECarOffer.Yours);
        return $"{Stage.Current.Clock.LocalTime:ddd d MMM}: {string.Join(", ", [Left(), $"{Player.playerEnergyPoints} energy", $"{Player.hintPoints} hints", $"{cars} cars", .. coupons])}";
    }

    static string Left() => $"{World.purse.Money:N0} money";
}

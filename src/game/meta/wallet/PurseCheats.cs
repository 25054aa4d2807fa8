/*
 * Cheats that give or take what the player owns, and one that sums it up. Money goes through the
 * world's purse, experience and coupons through a Reward, and energy, hints and auto-assembles
 * straight to the player's record.
 */
namespace Kestrum;

[Cheats("Player", "money"), Owned]
sealed class PurseCheats(GameWorld world)
{
    GlobalPlayerData Player => world.Data.gpd;

    public string Money(float amount = 1000)
    {
        world.purse.Earn(amount);
        return Left();
    }

    public string NoMoney()
    {
        // Asks for exactly what the purse holds, so that nothing is left over.
        world.purse.TryPay(world.purse.Money);
        return Left();
    }

    [Icon("tea")] public string Energy(int points = 10) => $"{Player.AddEnergy(points)} energy";
    [Icon("hint")] public string Hints(int count = 1) => $"{Player.AddHints(count)} hints";
    [Icon("auto-assemble")] public string AutoAssembles(int count = 1) => $"{Player.AddAutoAssemblePoints(count)} auto-assembles";

    [Icon("experience")]
    public string Experience(int points = 500)
    {
        new Reward { experience = points }.Give(world);
        return $"level {Player.playerLevel}, {Player.playerExp} experience";
    }

    /// <summary>He has once listened at the radio, and they offer themselves since.</summary>
    [Icon("sponsor")] public void SponsorHeard() => world.Data.statsData.adsWatched++;

    [Icon("coupon")] public void Coupon(CouponType coupon, int count = 1) => new Reward { coupon = coupon, couponCount = count }.Give(world);

    /// <summary>What the player has on this day.</summary>
    [Happens]
    public string Balance()
    {
        var coupons = Player.GetCouponsAllSaves().allCoupons.Where(static coupon => coupon.Value.count > 0).Select(static coupon => $"{coupon.Value.count} {coupon.Key}");
        // A car counts only if it is both visible in the shop and his; one hidden from the shop is
        // missing here even if he owns it.
        int cars = world.carsDb.meta.Count(car => car.Value.visibleInShop && CarOffers.StateOf(world, car.Key) == ECarOffer.Yours);
        // The coupons are spread into the list, so having none adds neither an entry nor a comma.
        return $"{Stage.Current.Clock.LocalTime:ddd d MMM}: {string.Join(", ", [Left(), $"{Player.playerEnergyPoints} energy", $"{Player.hintPoints} hints", $"{cars} cars", .. coupons])}";
    }

    string Left() => $"{world.purse.Money:N0} money";
}

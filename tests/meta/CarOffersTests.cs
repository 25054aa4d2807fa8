/*
 * Checks the three ways to a car: bought with money and a coupon, earned with sponsor cards, or
 * given once the first car is assembled. Each test works on the world of its own CarInPieces and
 * reads the purse, the saves and the statistics afterwards, since a refused purchase must leave
 * them as they were.
 */
namespace Kestrum.Tests;

/// <summary>How the player comes to a car.</summary>
[Collection(TheWorld.Name)]
public sealed class CarOffersTests
{
    [Fact]
    public void ACarIsPaidOnceAndItsCouponWithIt()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        GameWorld world = car.World;
        CouponSaveData coupon = world.Data.gpd.GetCouponsAllSaves().GetOrMakeCouponTypeSave(CouponType.CarDiscountMinor);
        (world.Data.gpd.moneyAmount, coupon.count) = (34000, 1);

        // Who cannot pay keeps his coupon.
        Assert.Equal(EPurchaseResult.NotEnoughMoney, CarOffers.Buy(world, ECarID.Magpie, CouponType.CarDiscountMinor));
        Assert.Equal((34000, 1, ECarOffer.ForSale), (world.purse.Money, coupon.count, CarOffers.StateOf(world, ECarID.Magpie)));

        world.purse.Earn(1000);
        // Just the minor coupon was handed out above. Asking with the major one is refused and
        // costs nothing.
        Assert.Equal(EPurchaseResult.Locked, CarOffers.Buy(world, ECarID.Magpie, CouponType.CarDiscountMajor));
        Assert.Equal(EPurchaseResult.Success, CarOffers.Buy(world, ECarID.Magpie, CouponType.CarDiscountMinor));
        // 35000 less the reduced price of 34500 leaves 500, and the coupon is used up.
        Assert.Equal((500, 0, ECarOffer.Yours), (world.purse.Money, coupon.count, CarOffers.StateOf(world, ECarID.Magpie)));

        world.purse.Earn(100000);
        Assert.Equal(EPurchaseResult.AlreadyPurchased, CarOffers.Buy(world, ECarID.Magpie, CouponType.None));
        Assert.Equal((100500, 1), (world.purse.Money, world.Data.statsData.carsPurchased));
    }

    [Fact]
    public void EnoughSponsorCardsBringACarOnce()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        int cards = car.World.carsDb.meta[ECarID.Turnip].adsToPurchase;
        // Where keeps the zero-based calls that returned true: the card that completes the number,
        // and none of the three after it. The calls happen while Assert.Equal walks the query, so
        // the counts are read afterwards.
        Assert.Equal([cards - 1], Enumerable.Range(0, cards + 3).Where(_ => CarOffers.CountCard(car.World, ECarID.Turnip)));
        Assert.Equal((cards, 1), (car.Saves.cars[ECarID.Turnip].adsWatched, car.World.Data.statsData.carsPurchased));
    }

    [Fact]
    public void ThePipWaitsUntilTheFirstCarRunsAndIsNeverSold()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        Assert.Equal((ECarOffer.Later, EPurchaseResult.Locked), (CarOffers.StateOf(car.World, ECarID.Pip), CarOffers.Buy(car.World, ECarID.Pip, CouponType.None)));
        car.World.Data.gpd.tutorialData.SetFirstFirstCarAssembled();
        Assert.Equal(ECarOffer.Yours, CarOffers.StateOf(car.World, ECarID.Pip));
    }
}

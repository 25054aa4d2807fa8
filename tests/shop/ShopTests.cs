/*
 * Checks what purchases, sponsors, daily gifts, goals and offers do to a player's money and goods,
 * using the game's own content. A test builds a ShopTown with some money, acts through its
 * services, sets Now to let hours or weeks pass at once, and lets the scripted sponsor answer. The
 * towns take their world from GameWorld.GetOrMake, and tests within one xUnit collection do not
 * run in parallel.
 */
namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class ShopTests
{
    /// <summary>
    /// hints_10 costs 2500, so 2500 leaves 0 and brings 10 hints, while 2499.9 is refused and
    /// stays. Ids are matched by case: HINTS_10 fails even with 9999.
    /// </summary>
    [Theory]
    [InlineData("hints_10", 2500, 0, EPurchaseResult.Success, 10)] // exactly enough
    [InlineData("hints_10", 2499.9f, 2499.9f, EPurchaseResult.NotEnoughMoney, 0)]
    [InlineData("HINTS_10", 9999, 9999, EPurchaseResult.Failed, 0)]
    public void ARefusalTakesNothing(string good, float before, float after, EPurchaseResult answer, int hints)
    {
        using var town = new ShopTown(before);
        Assert.Equal(answer, town.Buy(good));
        Assert.Equal((after, hints), (town.Player.moneyAmount, town.Player.hintPoints));
    }

    [Fact]
    public void WhatStaysForGoodWorksAtOnceAndIsSoldOnce()
    {
        using var town = new ShopTown(5_000_000);
        foreach (ShopContent pack in town.Shop.Goods.On(EShopPage.Packs))
        {
            float before = town.World.purse.Money;
            // The list is built from left to right, so the first purchase has to succeed and the
            // second to be refused. The price must then have been taken once.
            Assert.Equal([EPurchaseResult.Success, EPurchaseResult.AlreadyPurchased], [town.Buy(pack.id), town.Buy(pack.id)]);
            Assert.Equal(before - pack.price, town.World.purse.Money);
        }
        PlayerBonuses bonuses = town.World.Data.bonusData;
        Assert.True(bonuses is { AllCarsFree: true, AllKitsFree: true, AllVinylsUnlocked: true, HasInfiniteAutoAssemble: true, NoAdsPlus: true, silverPackActive: true, goldPackActive: true, vipPackActive: true });
        Assert.True(town.World.ds.GetData<PlayerCarsData>()!.cars[ECarID.Shrike].isPurchased);
        Assert.Equal((1.05f, 10), (bonuses.globalStatsMultiplier, town.Player.hintPoints));
    }

    [Fact]
    public void ASponsorPaysOnceForWhoListensToTheEnd()
    {
        using var town = new ShopTown();
        // Null means that the shop has not answered yet: the callback sits in the sponsor's queue
        // until Answer runs it. The second press must not queue another, or one card would pay
        // 300.
        Assert.Null(town.Buy("money_card"));
        Assert.Null(town.Buy("money_card")); // while the card is up
        Assert.Equal(1, town.Sponsor.Waiting);
        town.Sponsor.Answer(true);
        Assert.Equal(150, town.World.purse.Money);

        town.Buy("money_card");
        town.Sponsor.Answer(false);
        Assert.Equal(150, town.World.purse.Money);
    }

    [Fact]
    public void TwoWeeksOfGiftsComeOneADayAndEachOnlyOnce()
    {
        using var town = new ShopTown();
        // A step of 23.9 hours is six minutes short of a day but still lands on the next date:
        // 9:00, then 8:54, and 7:30 after fifteen steps. A rule that waited for 24 full hours
        // would fail here.
        for (int day = 0; day < 16; day++, town.Now = town.Now.AddHours(23.9))
            for (int visit = 0; visit < 3; visit++)
            {
                town.Gifts.CheckIfAnyRewardsUnlocked();
                int waiting = town.Gifts.NextWaiting;
                // Only the first visit on days 0 to 13 finds a gift. Later visits come after it
                // was claimed, and on days 14 and 15 all fourteen are gone.
                Assert.Equal(visit == 0 && day < 14 ? day : -1, waiting);
                if (waiting >= 0) Assert.NotNull(town.Gifts.ClaimReward(waiting));
                Assert.Null(town.Gifts.ClaimReward(Math.Min(day, 13)));
            }
        Assert.Equal((22000, 8, 1), (town.Player.moneyAmount, town.Player.hintPoints, town.Player.autoAssemblePoints));
        CouponsAllSaveData coupons = town.Player.GetCouponsAllSaves();
        Assert.Equal([1, 1, 1, 1, 1, 1], [.. new[] { CouponType.StreetNitro, CouponType.StreetWheels, CouponType.CarDiscountMinor, CouponType.SimpleVinyls, CouponType.StreetBumper, CouponType.CarDiscountMajor }.Select(coupons.CountOf)]);
        Assert.Equal([true, false], [coupons.TryUse(CouponType.StreetWheels), coupons.TryUse(CouponType.StreetWheels)]);
    }

    [Fact]
    public void GiftsWaitForWhoDoesNotTakeThemButNotForWhoStaysAway()
    {
        using var town = new ShopTown();
        Visit(days: 3);
        Assert.Equal(1, town.Gifts.WaitingCount); // nothing new before the first one is taken
        town.Gifts.ClaimReward(0);
        Visit(days: 1);
        Visit(days: 1);
        // Three visits since the claim bring three gifts, so twenty days away count for one gift,
        // neither twenty nor none.
        Visit(days: 20);
        Assert.Equal(3, town.Gifts.WaitingCount);

        // Whoever had set his clock ahead gets the next one on the day after he has set it right.
        town.Now = town.Now.AddYears(-1);
        // This visit shows the gifts the earlier date. The one a day later brings the fourth,
        // without waiting a year for the old date to return.
        Visit(days: 0);
        Visit(days: 1);
        Assert.Equal(4, town.Gifts.WaitingCount);

        void Visit(int days)
        {
            town.Now = town.Now.AddDays(days);
            town.Gifts.CheckIfAnyRewardsUnlocked();
        }
    }

    [Fact]
    public void ASponsorMultipliesTheNextGiftOnlyCouponsToo()
    {
        using var town = new ShopTown();
        town.Gifts.CheckIfAnyRewardsUnlocked();
        for (int card = 0; card < 6; card++) town.Gifts.Multiply();
        Assert.Equal(7500, town.Gifts.ClaimReward(0)!.money);
        // UnlockNextReward makes gifts 1 to 4 claimable without moving the clock. Gift 1 then has
        // to come with plain 3 hints, the factor having gone to gift 0.
        for (int day = 1; day < 5; day++) town.Gifts.UnlockNextReward();
        Assert.Equal(3, town.Gifts.ClaimReward(1)!.hints);
        town.Gifts.Multiply();
        Assert.Equal(2, town.Gifts.ClaimReward(4)!.couponCount);
        // 3 × 2.5 is 7.5 and comes out as 8, so fractions are not cut off. The doubled coupons
        // must also have reached the player.
        Assert.Equal((8, 2), (new Reward { energy = 3 }.Times(2.5f).energy, town.Player.GetCouponsAllSaves().CountOf(CouponType.StreetWheels)));
    }

    [Fact]
    public void AGoalThatWasReachedIsPaidWeeksLaterAndOnce()
    {
        using var town = new ShopTown();
        for (int race = 0; race < 3; race++) town.Stats.SwitchPlayerPlaceInRace(1);
        // Remember has to come before the fourth place, while the three wins still stand in the
        // statistics.
        town.Goals.Remember();
        town.Stats.SwitchPlayerPlaceInRace(4);

        Assert.Equal((EGoalState.Reached, 3), (town.Goals.StateOf("goal_first_3"), town.Goals.ProgressOf("goal_first_3")));
        Assert.Null(town.Goals.Claim("goal_first_6"));
        Assert.Equal(1000, town.Goals.Claim("goal_first_3")!.money);
        Assert.Null(town.Goals.Claim("goal_first_3"));
        Assert.Equal((1000, 1), (town.Player.moneyAmount, town.Goals.CountWaiting(EChallengeCategory.Road))); // the first win
    }

    [Fact]
    public void EveryGoalCanBeReached()
    {
        using var town = new ShopTown();
        Assert.All(town.Goals.All.Keys, goal => Assert.Equal(EGoalState.Open, town.Goals.StateOf(goal)));

        // The deeds, races and data below must together reach every goal in the content. A new
        // goal that asks for something else, or for more, fails the last line until its deed is
        // added here.
        foreach (What deed in Enum.GetValues<What>()) town.World.happenings.Tell(deed, amount: 1000);
        for (int race = 0; race < 3; race++) town.Stats.SwitchPlayerPlaceInRace(2);
        for (int race = 0; race < 50; race++) town.Stats.SwitchPlayerPlaceInRace(1);
        town.Stats.racesWonWithoutNitro = 5;
        CarsDataService.GetCarData(town.World, ECarID.Clerk)!.isAssembled = true;
        var won = new LevelData { races = [new RaceData { completedCount = 1 }] };
        town.World.ds.PushData(new CareerData { chapters = [new CareerChapter { levels = [.. Enumerable.Repeat(won, 8)] }] });
        Assert.All(town.Goals.All.Keys, goal => Assert.Equal(EGoalState.Reached, town.Goals.StateOf(goal)));
    }

    /// <summary>
    /// The first row is the case where help comes; each other row changes a single value of it.
    /// </summary>
    [Theory]
    [InlineData(9000, 0.3f, 70_000, 0, true)]
    [InlineData(600, 0.3f, 70_000, 0, false)]   // he has only begun
    [InlineData(9000, 0.9f, 70_000, 0, false)]  // nearly done
    [InlineData(9000, 0.3f, 40_000, 0, false)]  // it would take all he has
    [InlineData(9000, 0.3f, 70_000, 1, false)]  // he has help already
    public void HelpIsOfferedOnlyWhenItHelps(float seconds, float progress, float money, int helpingHands, bool comes)
    {
        using var town = new ShopTown(money);
        town.Player.autoAssemblePoints = helpingHands;
        var offers = new Offers(town.World);
        Assert.Equal(comes, offers.WhileBuilding(progress, seconds) != null);
    }

    [Fact]
    public void OffersAreSeldomAndTheSameOneComesOnceAMonth()
    {
        using var town = new ShopTown(700_000);
        town.Stats.adsWatched = 1; // nobody else hears that sponsors could be silent
        var offers = new Offers(town.World);
        Assert.Equal("no_ads", Next()); // the last thing money is for
        // An offer was shown a moment ago, so none comes until time has passed; four hours are
        // enough.
        Assert.Null(Next());
        town.Now = town.Now.AddHours(4);
        Assert.Equal("unlock_all_cars", Next());
        town.Now = town.Now.AddDays(1);
        Assert.Null(Next());
        CarData shrike = CarsDataService.GetCarData(town.World, ECarID.Shrike)!;
        shrike.isPurchased = true; // now the others cost less one by one
        town.Now = town.Now.AddDays(30);
        Assert.Equal("no_ads", Next());
        town.Now = town.Now.AddHours(4);
        Assert.Null(Next());

        // The next car is for somebody whose own all run.
        shrike.progress = 1;
        Assert.Equal("car", Next());
        Assert.Null(Next());

        string? Next()
        {
            if (offers.OnComingHome() is not { } offer) return null;
            offers.HasShown(offer);
            return offer.Id;
        }
    }

    /// <summary>Somebody presses whatever there is, in any order, for ten thousand steps.</summary>
    [Fact]
    public void EveryDollarCanBeExplained()
    {
        using var town = new ShopTown(100_000);
        // A fixed seed repeats the same presses, so a failure can be followed.
        var dice = new Random(7);
        string[] goods = [.. town.Shop.Goods.content.Keys], goals = [.. town.Goals.All.Keys];
        // This sum is kept beside the purse, from the results of the calls. The purse counts in
        // float, hence the tolerance of one dollar at the end.
        double expected = 100_000;
        for (int step = 0; step < 10_000; step++)
            switch (dice.Next(7))
            {
                // The pattern always matches and merely names the good. A sponsored good answers
                // null here and costs nothing; its pay is added in the next case.
                case 0 when town.Shop.Goods.GetContent(goods[dice.Next(goods.Length)])! is var good:
                    if (town.Buy(good.id) == EPurchaseResult.Success) expected -= good.price;
                    break;
                case 1 when town.Sponsor.Waiting > 0:
                    bool hasListened = dice.Next(2) == 0;
                    town.Sponsor.Answer(hasListened);
                    if (hasListened) expected += 150;
                    break;
                case 2: expected += town.Gifts.ClaimReward(dice.Next(town.Gifts.Count))?.money ?? 0; break;
                case 3: expected += town.Goals.Claim(goals[dice.Next(goals.Length)])?.money ?? 0; break;
                case 4: town.Now = town.Now.AddHours(dice.Next(30)); break;
                case 5: town.Gifts.CheckIfAnyRewardsUnlocked(); break;
                case 6: town.World.happenings.Tell((What)dice.Next(7)); break;
            }
        Assert.Equal(expected, town.World.purse.Money, 1.0);
        Assert.True(town.World.purse.Money >= 0);
    }
}

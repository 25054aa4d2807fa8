/*
 * Tests what KitShop sells and how it gets onto the car. Finished gives a fully assembled car and
 * a sum of money; a purchase notes the chosen kit, SetUpAgain makes the car anew with the bought
 * parts lying loose, and Build fits them. KitsOnShow puts kits on the car just for looking,
 * without a purchase. Where a test is about the fitted part, these steps have to come in this
 * order, since a part that is only paid for has no effect yet.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What the player tries on, buys and fits.</summary>
[Collection(TheWorld.Name)]
public sealed class KitShopTests
{
    static readonly string[] wheels = ["wheel fl", "wheel fr", "wheel rl", "wheel rr"];

    [Fact]
    public void WhatIsPaidIsPaidOnceAndDelivered()
    {
        (PlayerCarsData Cars, KitsSaves Kits) saved;
        // The first car is disposed before the next one is made, which gets nothing from it but
        // the copied saves.
        using (var car = Finished(ECarID.Clerk, money: 5000))
        {
            var shop = new KitShop(car.World, car.Rules);
            Assert.Equal(EPurchaseResult.Locked, shop.TryPurchaseWithCoupon("clerk_street_wheels"));
            Assert.Equal(EPurchaseResult.Success, shop.TryPurchase("clerk_street_wheels"));
            Assert.Equal(EPurchaseResult.AlreadyPurchased, shop.TryPurchase("clerk_street_wheels"));
            // 5000 less a single price of 700: neither the refused coupon nor the second attempt
            // cost anything or was counted.
            Assert.Equal((4300, 1), (car.World.purse.Money, car.World.Data.statsData.bodyKitsPurchased));
            Assert.Equal(EPurchaseResult.Success, shop.TryPurchase("clerk_pro_spoiler"));
            Assert.Equal(EPurchaseResult.NotEnoughMoney, shop.TryPurchase("clerk_pro_wheels"));

            // He looks at others, and at his own, before he goes.
            shop.TakeOff(EKitCategory.Wheels);
            // Taking off wheels that are paid for but not yet fitted, and trying on others, must
            // both leave the order as it is: the next car still gets the street wheels.
            car.Await(new KitsOnShow(car.View).Show(shop.LookOf(EKitCategory.Wheels, "clerk_pro_wheels")));
            saved = (RecordText.Copy(car.Saves), RecordText.Copy(car.World.kitsDataService.KitsSaves));
        }

        using var next = new CarInPieces(ECarID.Clerk, saved.Cars, saved.Kits);
        // The ID is made of the kit and the place, with underscores for blanks, such as
        // clerk_street_wheels_wheel_fl. The new wheels lie loose, while the hood, which no kit
        // touched, is still on.
        Assert.All(wheels, place => Assert.Equal(($"clerk_street_wheels_{place.Replace(' ', '_')}", false), (next.Part(place).ID, next.Part(place).Flags.IsInstalled)));
        Assert.True(next.Part("hood").Flags.IsInstalled);
        next.Build(wheels).Build("spoiler");
        Assert.True(next.Rules.Progress.CheckIsAssembledFully());
        Assert.Equal("clerk_pro_spoiler", next.Part("spoiler").ID);
    }

    [Fact]
    public void ASponsorHalvesOnePriceAndWhatComesOffIsOff()
    {
        using var car = Finished(ECarID.Clerk, money: 5000);
        var shop = new KitShop(car.World, car.Rules);
        car.World.Data.bonusData.CurrentBodykitsDiscount = 0.5f;
        Assert.Equal([350, 350], [shop.PriceOf("clerk_street_wheels"), shop.PriceOf("clerk_street_spoiler")]);
        shop.TryPurchase("clerk_street_wheels");
        // Half of 700 was paid, which leaves 4650, and the discount went with it, so the spoiler
        // costs its full price again.
        Assert.Equal((4650, 700), (car.World.purse.Money, shop.PriceOf("clerk_street_spoiler")));
        car.World.Data.bonusData.CurrentBodykitsDiscount = 0.5f;
        Assert.Equal(EPurchaseResult.NotEnoughMoney, Poor().TryPurchase("clerk_pro_wheels"));
        Assert.Equal(0, car.World.Data.bonusData.CurrentBodykitsDiscount); // it was for this attempt

        // Unlike wheels that still wait, fitted ones can be taken off. They are built on first for
        // that reason, and the second setup brings back the stock parts.
        car.SetUpAgain();
        car.Build(wheels);
        shop.TakeOff(EKitCategory.Wheels);
        Assert.Null(shop.ChosenOf(EKitCategory.Wheels));
        car.SetUpAgain();
        Assert.All(wheels, place => Assert.Equal(car.Rules.Variants.StockPartOf(place), car.Part(place).ID));

        // Gives back the same shop, so that the money runs out right before the attempt and not
        // earlier.
        KitShop Poor()
        {
            car.World.Data.gpd.moneyAmount = 10;
            return shop;
        }
    }

    [Fact]
    public void WhoBoughtEveryTuningPartOnlyChooses()
    {
        using var car = Finished(ECarID.Clerk, money: 10);
        car.World.Data.bonusData.allKitsFree = 1;
        var shop = new KitShop(car.World, car.Rules);
        Assert.All(shop.Items.Keys, kit => Assert.True(shop.IsOwned(kit)));
        shop.Wear("clerk_street_wheels");
        shop.Wear("clerk_pro_wheels");
        // With all kits free, Wear changes only the choice: nothing waits for delivery and the 10
        // are still there.
        Assert.Equal(("clerk_pro_wheels", false, 10), (shop.ChosenOf(EKitCategory.Wheels), shop.IsWaiting(EKitCategory.Wheels), car.World.purse.Money));
        shop.TakeOff(EKitCategory.Wheels);
        Assert.Null(shop.ChosenOf(EKitCategory.Wheels));
    }

    /// <summary>With the engine in the car, and everything else on it.</summary>
    [Theory]
    [InlineData(ECarID.Clerk)]
    [InlineData(ECarID.Turnip)]
    [InlineData(ECarID.Nettle)]
    public void AllThatTheShopHasCanBeFittedByHandAndIsFelt(ECarID id)
    {
        using var car = Finished(id, money: 1_000_000);
        var shop = new KitShop(car.World, car.Rules);
        // Fails when one of the three cars gains or loses a kit, so the number has to be changed
        // along with the content.
        Assert.Equal(14, shop.Items.Count);
        foreach ((string kit, BodyKitsItemData item) in shop.Items)
        {
            (int before, int nitro) = (Score(), car.View.carData!.nitroMaxCharges);
            Assert.Equal(EPurchaseResult.Success, shop.TryPurchase(kit));
            Assert.True(Score() <= before, $"{kit} helps before it is fitted");
            car.Await(new KitsOnShow(car.View).Show([]));
            car.SetUpAgain();
            // Fits whatever lies loose, not just the parts of this kit. Places without a part,
            // those already fitted and those that begin with "mus_" are passed over.
            foreach (string place in car.Rules.Container.partsConfig.partsConfigs.Select(place => place.placeId))
                if (car.Rules.GetCurrentPart(place) != null && !place.StartsWith("mus_", StringComparison.Ordinal) && !car.Rules.IsInstalledPlaceId(place)) car.Build(place);
            Assert.All(item.itemsIds, uid => Assert.Equal(uid, car.Part(car.Rules.GetPlaceId(uid)).ID));
            Assert.False(shop.IsWaiting(item.category));
            // Clears first, so that the modifiers of the round before are not counted again.
            car.World.carStatsService.AddModifiersBasedOnKits(id, clearBefore: true);
            car.World.carStatsService.ForceApplyAllModifiers(id);
            // The score before was taken with the kits of earlier rounds in place, so a kit has to
            // better what is already there. One that only adds nitro may leave the score alone and
            // is known by its charges.
            Assert.True(Score() > before || car.View.carData.nitroMaxCharges > nitro, $"{kit} changes nothing");
        }

        int Score() => CarStatsService.CalculateTotalScore(car.World.carStatsService.GetCarStats(id).stats);
    }

    [Fact]
    public void BottlesOnTheCarAreFullForEachRace()
    {
        using var car = Finished(ECarID.Clerk, money: 5000);
        new KitShop(car.World, car.Rules).TryPurchase("clerk_nos_2");
        car.SetUpAgain();
        // Emptied by hand, so that charges found later can only come from FillBottles.
        CarData data = car.View.carData!;
        (data.nitroCharges, data.nitroAmount) = (0, 0);

        car.View.FillBottles(forRace: true);
        Assert.Equal((0, 0f), (data.nitroCharges, data.nitroAmount)); // they still lie in the workshop

        car.Build("nos");
        car.View.FillBottles(forRace: true);
        // Two charges and a full bottle, and the same count has to reach the part that is used for
        // driving.
        Assert.Equal((2, 1f, 2), (data.nitroCharges, data.nitroAmount, car.View.Quorv.OtherAddonsManager!.Nos!.nitroCharges));
    }

    [Fact]
    public void ABumperThatWasLostIsNotOnTheCar()
    {
        using var car = Finished(ECarID.Clerk, money: 0);
        var shop = new KitShop(car.World, car.Rules);
        // A finished car wears its stock bumpers, but there is no stock part for nitro.
        Assert.Equal((false, true, false), (shop.IsOff(EKitCategory.Bumpers), shop.HasStock(EKitCategory.Bumpers), shop.HasStock(EKitCategory.Nitro)));
        // The saved data and the part itself both note whether it is installed, so both are
        // changed and stay in agreement.
        car.Rules.Container.PartsDataMap["bumper front"].installed = car.Part("bumper front").Flags.IsInstalled = false;
        Assert.True(shop.IsOff(EKitCategory.Bumpers));
    }

    [Fact]
    public void OfAHundredQuickPicksOneKitStaysOnTheCar()
    {
        using var car = Finished(ECarID.Clerk, money: 5000);
        var shop = new KitShop(car.World, car.Rules);
        var onCar = new KitsOnShow(car.View);
        string[] kits = [.. shop.Items.Keys];
        // A fixed seed gives the same picks on each run, so a failure can be repeated.
        var chance = new Random(1);
        Task<bool> last = Task.FromResult(false);
        for (int i = 0; i < 100; i++)
        {
            // The last pick is fixed, so that the test knows which kit has to stay.
            string kit = i < 99 ? kits[chance.Next(kits.Length)] : "clerk_pro_wheels";
            // Nobody waits for these tasks but the last one. With a frame only after every third
            // pick, new wishes arrive while older ones are still under way.
            last = onCar.Show(shop.LookOf(shop.Items[kit].category, kit));
            if (i % 3 == 0) car.Run(0.02f);
        }

        Assert.True(car.Await(last));
        // Parts that overtaken picks have loaded may still be there, but at most the current one
        // of a place may be active.
        foreach (UIDsContainer place in car.Rules.Container.allCarParts.Values) Assert.Equal(place.current == null ? 0 : 1, place.allObjs.Values.Count(part => part.Object.Active));
        // Of the kit parts only those ending in "fl" are listed, so one wheel speaks for the whole
        // set.
        Assert.Equal(["clerk_pro_wheels_wheel_fl"], car.Rules.Container.allCarParts.Values.Select(place => place.current?.ID).Where(uid => uid?.Contains("clerk_") == true && uid.EndsWith("fl", StringComparison.Ordinal)));
        Assert.Equal((5000, null), (car.World.purse.Money, shop.ChosenOf(EKitCategory.Wheels)));
    }

    [Fact]
    public void WhatIsTriedOnWearsTheVinylsOfTheCar()
    {
        using var car = Finished(ECarID.Clerk, money: 0);
        car.World.ds.PushData(new VinylsSaves());
        DecalsManager vinyls = car.View.decalsManager;
        Task shown = vinyls.InitDecals(car.World.ds.GetData<VinylsSaves>()!.GetOrAdd(car.View.carId));
        while (!shown.IsCompleted) car.Run(0.02f);
        // Aimed from six units beside the car along X; the starting point is given in the space of
        // visibleRoot.
        Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, "vinyls/logo/ferry", car.View.visibleRoot.Transform.PointToWorld(new Vector3(-6, 0.7f, 1)), Vector3.UnitX));
        vinyls.ConfirmEdited();

        car.Await(new KitsOnShow(car.View).Show(new KitShop(car.World, car.Rules).LookOf(EKitCategory.Bumpers, "clerk_street_bumpers")));
        MeshView bumper = Assert.Single(car.Part("bumper back").Object.GetInTree<MeshPainter>()!.data).renderer;
        // The overlay may come some frames after the bumper, so frames are run until it is there,
        // for a minute at most.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            car.Run(0.02f);
            return bumper.Change(MeshPainter.Outside).OverlayMap != null;
        }, TimeSpan.FromMinutes(1)));
    }

    /// <summary>Bumpers of one car share a place on its picture, and what lies on the lid below a wing would show on it, too.</summary>
    [Fact]
    public void OnlyTheFittedBumperWearsVinylsAndAWingHasItsOwn()
    {
        using var car = Finished(ECarID.Magpie, money: 5000);
        car.World.ds.PushData(new VinylsSaves());
        // Taken before the purchase, because Painted finds only the part that is current, and the
        // end of the test needs the old bumper again.
        MeshView stock = Painted("bumper back");
        var shop = new KitShop(car.World, car.Rules);
        shop.TryPurchase("magpie_street_bumpers");
        shop.TryPurchase("magpie_street_spoiler");
        car.SetUpAgain();
        car.Build("bumper front", "bumper back", "spoiler");
        DecalsManager vinyls = car.View.decalsManager;
        CarVinylSave saved = car.World.ds.GetData<VinylsSaves>()!.GetOrAdd(car.View.carId);
        Show();

        // The first goes from behind the car forward onto the bumper, the second from above down
        // onto the wing.
        Stick(new Vector3(0.6f, 0.45f, -6), Vector3.UnitZ);
        Stick(new Vector3(0.2f, 6, -1.95f), -Vector3.UnitY);
        // Lays the vinyls on again from the save, so that the checks see what loading gives and
        // not what editing left behind.
        Show();

        Texture? onBumper = Painted("bumper back").Change(MeshPainter.Outside).OverlayMap, onWing = Painted("spoiler").Change(MeshPainter.Outside).OverlayMap;
        Assert.NotNull(onBumper);
        Assert.NotNull(onWing);
        Assert.NotSame(onBumper, onWing);
        Assert.NotSame(stock, Painted("bumper back"));
        Assert.Null(stock.Change(MeshPainter.Outside).OverlayMap);

        // A part may have several painted meshes; the first with an outside slot is the one that
        // can wear vinyls.
        MeshView Painted(string place) => car.Part(place).Object.GetInTree<MeshPainter>(includeInactive: true)!.data.First(static one => one.slots.Contains(MeshPainter.Outside)).renderer;

        void Show()
        {
            Task shown = vinyls.InitDecals(saved);
            while (!shown.IsCompleted) car.Run(0.02f);
        }

        void Stick(Vector3 from, Vector3 way)
        {
            Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, "vinyls/logo/ferry", car.View.visibleRoot.Transform.PointToWorld(from), way));
            vinyls.ConfirmEdited();
        }
    }

    [Fact]
    public void BoughtWheelsRollAndALowCarIsLowOnTheRoad()
    {
        using var car = Finished(ECarID.Clerk, money: 5000);
        var shop = new KitShop(car.World, car.Rules);
        shop.TryPurchase("clerk_street_wheels");
        car.SetUpAgain();
        car.Build(wheels).Run(1);
        Assert.True(car.View.Colors.colorSections[EColorSection.Wheels].HasAnything()); // they can be painted, too
        float asMade = HeightOnTheRoad();

        var stance = new Stance(car.View);
        Assert.Equal(0.5f, stance.Get(EStance.HeightFront), 0.01f);
        stance.Set(EStance.HeightFront, 0);
        // Set gives back the value it settled on: 0.04 is so near to the front's 0 that it becomes
        // 0.
        Assert.Equal(0, stance.Set(EStance.HeightRear, 0.04f)); // both ends alike
        // Going from 0.5 to 0 at both ends brings the car down by 0.06, give or take 0.005.
        Assert.Equal(asMade - 0.06f, HeightOnTheRoad(), 0.005f);

        Quaternion before = car.Part("wheel rl").Transform.Rotation;
        car.View.Rb.Velocity = car.View.Transform.Forward * 3;
        car.Run(0.2f);
        // A quaternion and its negative are the same rotation, hence the absolute value. Below
        // 0.99 the wheel has turned by more than about 16 degrees.
        Assert.True(MathF.Abs(Quaternion.Dot(before, car.Part("wheel rl").Transform.Rotation)) < 0.99f);

        float HeightOnTheRoad()
        {
            // Leaves the road for a moment, so that FreeDrive is entered anew with the present
            // stance; the car then gets time to settle before its height is read.
            car.View.EnterState(ECarViewState.Assembling);
            car.View.EnterState(ECarViewState.FreeDrive);
            car.Run(2);
            return car.View.Transform.Position.Y;
        }
    }

    /// <summary>
    /// The caller owns the car and has to dispose it.
    /// </summary>
    static CarInPieces Finished(ECarID id, float money)
    {
        var car = new CarInPieces(id);
        car.World.Data.gpd.moneyAmount = money;
        car.Rules.WholeCar.SetFullAssembledState();
        // Comes after the parts are set, since it brings the progress into line with them.
        car.Rules.Progress.UpdateStateAndProgress();
        return car;
    }
}

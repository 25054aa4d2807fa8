/*
 * Tests vinyls on the body and the windows of a car, and what they cost. Most tests build a car,
 * hand a save to Show, and then shoot a ray at the car from outside: MakeNewDecalAndStartEdit puts
 * a vinyl where it hits and leaves it in Edited, where it is moved, turned or flipped until it is
 * confirmed or deleted. VinylInHand wraps such an edit with a price and a way back. The last tests
 * need no ray: they follow a key press and buy vinyls from the catalogue.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class VinylTests
{
    const string Ferry = "vinyls/logo/ferry";

    /// <summary>Every body takes vinyls on all its sides, and has them again the next day, where they were.</summary>
    [Theory]
    [InlineData(ECarID.Clerk)]
    [InlineData(ECarID.Pip)]
    [InlineData(ECarID.Turnip)]
    [InlineData(ECarID.Parson)]
    [InlineData(ECarID.Magpie)]
    [InlineData(ECarID.Bailiff)]
    [InlineData(ECarID.Nettle)]
    [InlineData(ECarID.Jackdaw)]
    [InlineData(ECarID.Shrike)]
    public void VinylsStayWhereTheyWereStuckOn(ECarID id)
    {
        using var car = new CarInPieces(id);
        (DecalsManager vinyls, CarVinylSave saved) = (car.View.decalsManager, new CarVinylSave());
        // The manager writes into this very save while vinyls are edited, which is why a copy of
        // it can bring them back further down.
        Show(car, saved);

        (Vector3 From, DecalPoint Side)[] sides =
        [
            (new Vector3(-6, 0.62f, 0), DecalPoint.Left), (new Vector3(6, 0.62f, 0), DecalPoint.Right), (new Vector3(0.2f, 6, 1.4f), DecalPoint.TopFront), (new Vector3(0.4f, 0.75f, -6), DecalPoint.Rear),
        ];
        // Any stops at the first ray that sticks, so each side gets one vinyl. The rays start 0 to
        // 0.28 higher, in steps of 0.04.
        foreach ((Vector3 from, DecalPoint side) in sides)
        {
            // The ray has to run towards the car: from x = -6 it goes along +X, from x = 6 along
            // -X, from above downwards and from behind forwards.
            Vector3 way = side switch { DecalPoint.TopFront => -Vector3.UnitY, DecalPoint.Rear => Vector3.UnitZ, _ => new Vector3(-MathF.Sign(from.X), 0, 0) };
            // Somewhere between lamps and plates.
            Assert.True(Enumerable.Range(0, 8).Any(step => vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, Ferry, ToWorld(car, from + new Vector3(0, 0.04f * step, 0)), way)), $"no paint on the {side} of the {id}");
            Assert.Equal(side, (DecalPoint)vinyls.Edited!.Save.decalPointIndex);
            vinyls.ConfirmEdited();
        }
        // The places are read into an array now, because the second Show fills ActiveVinyls anew.
        Vector3[] places = [.. vinyls.ActiveVinyls.Select(vinyl => vinyl.Place)];

        // Only what RecordText carries over can reach the second Show. The places must then match
        // exactly and in the same order, with no tolerance.
        Show(car, RecordText.Copy(saved));

        Assert.Equal(places, vinyls.ActiveVinyls.Select(vinyl => vinyl.Place));
    }

    [Fact]
    public void AVinylIsDraggedRoundAnEdgeAndCannotFallOffTheCar()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        DecalsManager vinyls = car.View.decalsManager;
        Show(car, new CarVinylSave());
        // At a height of 4 the ray passes over the car, and a miss must start no edit.
        Assert.False(vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, Ferry, ToWorld(car, new Vector3(-6, 4, 0)), Vector3.UnitX));
        Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, Ferry, ToWorld(car, new Vector3(-6, 0.7f, 1)), Vector3.UnitX));
        vinyls.Turn(30, 1.5f);

        // Over the top of the fender onto the hood.
        for (float height = 0.7f; height < 1.5f; height += 0.01f) vinyls.Move(ToWorld(car, new Vector3(-6, height + 3, 1)), Vector3.Normalize(new Vector3(6, -3.1f, 0)));
        // Each ray of the loop starts 3 above its height and falls 3.1 on the 6 to the middle of
        // the car, so it would arrive there 0.1 below that height: at 0.6 first and near 1.4 last.
        Vinyl moved = vinyls.Edited!;
        // A unit normal with Y of 0.7 leans about 45 degrees from upright, so the vinyl must have
        // left the steep side for the hood.
        Assert.InRange(moved.Normal.Y, 0.7f, 1);
        Assert.InRange(Vector3.Dot(moved.Up, moved.Normal), -0.001f, 0.001f);
        // It still leans as it did, only lying now: its upper side points across the car.
        Assert.InRange(moved.Up.X, 0.7f, 1);

        // Down the front it stands as the hand has turned it, whichever way it came.
        for (float forwards = 1.6f; forwards < 2.6f && moved.Normal.Z < 0.9f; forwards += 0.01f) vinyls.Move(ToWorld(car, new Vector3(0.4f, 0.9f, forwards + 3)), Vector3.Normalize(new Vector3(0, -0.1f, -1)));
        // The loop ends once the surface faces forwards by 0.9, or at 2.6. In the first case the
        // angle must be the 30 given to Turn, within 1, despite the way over fender and hood.
        if (moved.Normal.Z >= 0.9f) Assert.Equal(30, moved.Save.angle, 1f);

        Vector3 before = moved.Place;
        // A move whose ray misses answers false and leaves the vinyl where it last stuck.
        Assert.False(vinyls.Move(ToWorld(car, new Vector3(-6, 5, 0)), Vector3.UnitX));
        Assert.Equal(before, moved.Place);
        vinyls.StopAndDelete();
        Assert.Empty(vinyls.ActiveVinyls);
    }

    /// <summary>Whoever stands before it sees it as in a mirror, and so it stays when he moves it.</summary>
    [Theory]
    [InlineData(-6, 0.7f, 1, 0, 1, 0)] // a fender, from beside it
    [InlineData(0, 6, -0.5f, -1, 0, 0)] // the roof, from the right
    public void AMirroredVinylLeansToTheOtherSide(float x, float y, float z, float upX, float upY, float upZ)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        DecalsManager vinyls = car.View.decalsManager;
        Show(car, new CarVinylSave());
        // A row with x = 0 stands for the roof and is shot at from above; the other one comes from
        // the left side.
        Vector3 way = x == 0 ? -Vector3.UnitY : Vector3.UnitX, up = new(upX, upY, upZ);
        Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, Ferry, ToWorld(car, new Vector3(x, y, z)), way));
        Vinyl vinyl = vinyls.Edited!;
        // The upper side is set to a known direction before the turn, so that the lean can be
        // measured against it.
        vinyl.Up = up;
        vinyls.Edit(vinyl);
        vinyls.Turn(40, 1);
        // Vector3 is a value, so before keeps the old lean when the vinyl changes. The vector
        // aside lies in the surface at right angles to up and shows to which side it leans.
        Vector3 before = vinyl.Up, aside = Vector3.Normalize(Vector3.Cross(vinyl.Normal, up));

        // On the roof the view matters: this one comes from the right and a little above, so the
        // up of that row points away from the viewer.
        vinyls.FlipCurrentDecal(x == 0 ? Vector3.Normalize(new Vector3(-1, -0.5f, 0)) : way);
        Assert.True(vinyl.Save.flipped);
        Assert.Equal(Vector3.Dot(before, up), Vector3.Dot(vinyl.Up, up), 0.05f);
        Assert.True(vinyls.Move(ToWorld(car, new Vector3(x, y, z - 0.05f)), way));
        // A mirrored lean keeps its share along up and changes the sign of its share aside: 40
        // degrees has 0.77 and 0.64, its mirror image 0.77 and -0.64. This is checked after a
        // small move, which must not undo the flip.
        Assert.Equal(-Vector3.Dot(before, aside), Vector3.Dot(vinyl.Up, aside), 0.05f);
    }

    [Fact]
    public void AWindowTakesThree()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        (DecalsManager vinyls, CarVinylSave saved) = (car.View.decalsManager, new CarVinylSave());
        Show(car, saved);
        (Vector3 from, Vector3 way) = (ToWorld(car, new Vector3(0, 1.15f, 6)), -Vector3.UnitZ);
        for (int i = 0; i < 3; i++)
        {
            Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.OnGlass, Ferry, from, way));
            vinyls.ConfirmEdited();
        }
        // The same ray has worked three times, so the refusal comes from the number of vinyls on
        // the pane and not from the aim.
        Assert.False(vinyls.MakeNewDecalAndStartEdit(DecalType.OnGlass, Ferry, from, way));
        Assert.Equal(3, saved.glassDecals["windshield"].decals.Count);
    }

    /// <summary>A picture goes from window to window, and back to its own when the player thinks better of it.</summary>
    [Theory]
    [InlineData(ECarID.Parson)]
    [InlineData(ECarID.Turnip)]
    [InlineData(ECarID.Jackdaw)]
    [InlineData(ECarID.Shrike)]
    public void AVinylGoesToEveryWindowAndBack(ECarID id)
    {
        using var car = new CarInPieces(id);
        (DecalsManager vinyls, CarVinylSave saved) = (car.View.decalsManager, new CarVinylSave());
        Show(car, saved);
        Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.Equalizer, Ferry, ToWorld(car, new Vector3(0, 1.1f, 6)), -Vector3.UnitZ));
        vinyls.ConfirmEdited();
        Vinyl picture = vinyls.ActiveVinyls[0];
        Vector3 before = picture.Place;
        vinyls.Edit(picture);
        // The hand is made after Edit and before the first move, as Drop must lead back to the
        // place the picture has now.
        var hand = new VinylInHand(car.World, vinyls, isNew: false);

        foreach (DecalGlass pane in vinyls.GlassSurfaces)
        {
            Assert.True(vinyls.MoveTo(pane), $"{pane.Id} of the {id}");
            Assert.Same(pane.Save, picture.Glass);
            Assert.True(picture.Up.Y > 0, $"upside down on the {pane.Id} of the {id}");
            float middle = pane.ShareOf(picture.Place).X;
            vinyls.MoveOnGlass(pane, new Vector2(1, 0.5f));
            // The share is measured before and after on the same pane. The picture is sent to 1
            // but need not get there; it only has to gain more than 0.1.
            Assert.True(pane.ShareOf(picture.Place).X > middle + 0.1f, $"{pane.Id} of the {id}");
        }
        hand.Drop();

        Assert.Equal(before, picture.Place);
        // The very same save object must be back in the list of the windshield, and the next check
        // finds no second one left behind on another pane.
        Assert.Same(picture.Save, Assert.Single(saved.glassDecals["windshield"].decals));
        Assert.Single(saved.glassDecals.Values.SelectMany(static glass => glass.decals));
    }

    /// <summary>Words are paid for when they are new; what is dropped is as it was, and free.</summary>
    [Fact]
    public void WordsCostMoneyAndADroppedChangeIsGone()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        (DecalsManager vinyls, GameWorld world) = (car.View.decalsManager, car.World);
        Show(car, new CarVinylSave());
        int price = world.economy.textVinylPrice;
        // Money for exactly two texts: the first leaves one price over, which the later checks
        // count on.
        world.Data.gpd.moneyAmount = 2 * price;

        Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.Text, "Kestrum", ToWorld(car, new Vector3(-6, 0.7f, 1)), Vector3.UnitX, "vinyls/fonts/quay"));
        VinylInHand words = new(world, vinyls, isNew: true);
        // The parts of a tuple are worked out from left to right, so the price is read before
        // TryKeep pays and the money after it.
        Assert.Equal((price, EPurchaseResult.Success, price), (words.Price, words.TryKeep(), (int)world.purse.Money));
        Vinyl kept = Assert.Single(vinyls.ActiveVinyls);

        vinyls.Edit(kept);
        words = new VinylInHand(world, vinyls, isNew: false);
        vinyls.Change(save => save.color = new Color(1, 0, 0));
        Assert.Equal((true, 0), (words.HasChanged, words.Price)); // paint is free
        vinyls.Change(save => save.imageId = "Lake");
        // New words on a kept vinyl cost the full price again, though the vinyl itself is not new.
        Assert.Equal(price, words.Price);
        words.Drop();
        // Drop brings back both words and colour, and the purse still holds one price because
        // nothing was paid.
        Assert.Equal(("Kestrum", true, price), (kept.Save.imageId, kept.Save.color != new Color(1, 0, 0), (int)world.purse.Money));

        vinyls.Edit(kept);
        words = new VinylInHand(world, vinyls, isNew: false);
        vinyls.Change(save => save.imageId = "Lake");
        // The purse held exactly one price, so taking 1 leaves it just short.
        world.purse.TryPay(1);
        Assert.Equal(EPurchaseResult.NotEnoughMoney, words.TryKeep());
        Assert.Same(kept, vinyls.Edited); // still in his hand
        words.Drop();

        vinyls.MakeNewDecalAndStartEdit(DecalType.Text, "Pike", ToWorld(car, new Vector3(-6, 0.7f, 1)), Vector3.UnitX, "vinyls/fonts/quay");
        // Dropping a new vinyl removes it altogether, while dropping a kept one only undoes its
        // changes; so one is left.
        new VinylInHand(world, vinyls, isNew: true).Drop();
        Assert.Single(vinyls.ActiveVinyls);
    }

    [Fact]
    public void EachVinylOnTheCarIsCountedOnce()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        (DecalsManager vinyls, GameWorld world) = (car.View.decalsManager, car.World);
        Show(car, new CarVinylSave());
        Assert.True(vinyls.MakeNewDecalAndStartEdit(DecalType.OnBody, Ferry, ToWorld(car, new Vector3(-6, 0.7f, 1)), Vector3.UnitX));
        // After TryCopy the copy is the vinyl in hand, so the next hand is made with isNew set.
        Assert.True(new VinylInHand(world, vinyls, isNew: true).TryCopy());
        new VinylInHand(world, vinyls, isNew: true).TryKeep();

        vinyls.Edit(vinyls.ActiveVinyls[0]);
        Assert.True(new VinylInHand(world, vinyls, isNew: false).TryCopy());
        new VinylInHand(world, vinyls, isNew: true).TryKeep();

        // One made and two copied give three. The first vinyl was picked up again for the second
        // copy and must not raise the total once more.
        Assert.Equal((3, 3), (vinyls.ActiveVinyls.Count, world.Data.statsData.vinylsInstalledTotal));
    }

    /// <summary>Seconds that a picture takes, and pictures for which the key is down.</summary>
    [Theory]
    [InlineData(0.016f, 6)]
    [InlineData(0.3f, 1)]
    [InlineData(0.3f, 2)]
    public void AShortTapIsOneStep(float picture, int pictures)
    {
        var nudge = new Nudge();
        Assert.Null(nudge.Follow(isPressed: true, picture));
        // The first call passes true and must answer null, the later ones pass false and must
        // answer 0. With 6 pictures there are five of them, with 1 none.
        for (int i = 1; i < pictures; i++) Assert.Equal(0, nudge.Follow(isPressed: false, picture));
    }

    [Theory]
    [InlineData("vinyls/bwsimple/arrow", 2500, CouponType.None, EPurchaseResult.Success, 0, 1)]
    [InlineData("vinyls/bwsimple/arrow", 2499, CouponType.None, EPurchaseResult.NotEnoughMoney, 2499, 0)]
    [InlineData("vinyls/bwsimple/arrow", 10, CouponType.SimpleVinyls, EPurchaseResult.Success, 10, 8)]   // good for all simple ones
    [InlineData("vinyls/premium/lake_lido", 10, CouponType.PremiumVinyls, EPurchaseResult.Success, 10, 1)]
    [InlineData("vinyls/race/number_8", 10, CouponType.PremiumVinyls, EPurchaseResult.Failed, 10, 0)]
    [InlineData("vinyls/race/nothing", 99999, CouponType.None, EPurchaseResult.FailedToFindID, 99999, 0)]
    public void VinylsAreBoughtOnce(string id, int money, CouponType coupon, EPurchaseResult expected, int left, int owned)
    {
        using var car = new CarInPieces(ECarID.Pip);
        GameWorld world = car.World;
        world.vinylsDb = GameContent.Shared.Asset<VinylsDB>("vinyls/catalogue");
        world.vinylsDb.CacheToDict();
        // Fresh saves let each row begin with nothing owned, which the counts need: 0 after a
        // refusal, 1 or 8 after a success.
        world.ds.PushData(new VinylsSaves());
        world.Data.gpd.moneyAmount = money;
        if (coupon != CouponType.None) world.Data.gpd.GetCouponsAllSaves().AddCoupons(coupon, 1);
        var shop = new VinylsPurchaseService(world);

        Assert.Equal(expected, shop.TryPurchase(id, coupon != CouponType.None));
        Assert.Equal((left, owned), ((int)world.Data.gpd.moneyAmount, world.vinylsDb.vinylsData.Keys.Count(shop.IsOwned)));
        // Ownership has to be looked at before money: the first row has 0 left, and still the
        // answer is not NotEnoughMoney.
        if (expected == EPurchaseResult.Success) Assert.Equal(EPurchaseResult.AlreadyPurchased, shop.TryPurchase(id));
    }

    /// <summary>
    /// Only points are converted. The tests pass directions as they are, so these fit the car's
    /// axes as long as its root is not turned.
    /// </summary>
    static Vector3 ToWorld(CarInPieces car, Vector3 inCar) => car.View.visibleRoot.Transform.PointToWorld(inCar);

    /// <summary>
    /// Runs the car in steps of 0.02 until the manager's task has ended, so that a test can use the
    /// vinyls as soon as this returns.
    /// </summary>
    static void Show(CarInPieces car, CarVinylSave saved)
    {
        Task shown = car.View.decalsManager.InitDecals(saved);
        while (!shown.IsCompleted) car.Run(0.02f);
    }
}

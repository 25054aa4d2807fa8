using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class AccessoryTests
{
    [Theory]
    [InlineData(true, false)]  // the hood is there: the plate sits on it
    [InlineData(false, true)]  // it is gone: the plate lies before the car until it comes back
    public void APlateFollowsThePartItWasPutOn(bool hasHood, bool isStashed)
    {
        using var car = new CarInPieces(ECarID.Pip);
        if (hasHood) car.Build("hood");
        CarNumberPlateData plate = car.View.carData!.numberPlate;
        (plate.type, plate.isInstalled, plate.positionData.parentId, plate.positionData.HasBeenSet) = (ENumberPlateType.EU, true, "hood", true);

        car.SetUpAgain();

        NumberPlateView view = Assert.Single(car.Rules.Plates.Views);
        Assert.Equal((hasHood, isStashed), (view.Object.IsWithin(car.Part("hood").Object), plate.stashed));
        Assert.Equal("LK 0417", string.Concat(plate.chosenCharacters.Select(sign => sign.character)));
    }

    [Fact]
    public void ALightFlashesItsSidesByTurnsAndRestsWithoutPower()
    {
        using var car = new CarInPieces(ECarID.Pip);
        StrobeLightView strobe = car.Rules.Strobes.SpawnStrobe(EStrobeType.Strobe2, default, default)!;
        strobe.data!.settings.intensityJitter = 0;
        car.View.Accessories.AddStrobeView(strobe);
        MaterialChange left = strobe.left!.Get<MeshView>()!.Change("lens_blue"), right = strobe.right!.Get<MeshView>()!.Change("lens_red");

        car.View.Accessories.strobeLight.On();
        var seen = new List<(bool, bool)>();
        for (int i = 0; i < 30; i++)
        {
            car.Run(0.017f);
            (bool, bool) now = (left.GlowStrength > 0, right.GlowStrength > 0);
            if (seen.Count == 0 || seen[^1] != now) seen.Add(now);
        }
        Assert.Equal([(true, false), (false, false), (false, true), (false, false), (true, false)], seen.Take(5));

        car.View.Accessories.strobeLight.Off();
        Assert.Equal((0, 0), (left.GlowStrength, right.GlowStrength));
    }

    [Theory]
    [InlineData("Kapitän Pell", "KAPITÄN PELL")]
    [InlineData(" Straße-1! ", "STRASSE-1")]
    [InlineData("Łódź, İzmir", "ŁÓDŹ İZMIR")]
    [InlineData("озеро", "ОЗЕРО")]
    [InlineData("कमल", "कमल")]
    [InlineData("کشتی", "کشتی")]
    [InlineData("서울 ७", "서울 ७")]
    [InlineData("🙂", "")] // it keeps the text it came with
    public void SignsSayWhatWasWritten(string written, string shown)
    {
        using var test = new TestStage(GameContent.Shared);
        Assert.Equal(shown, RaisedLetters.Spell(written));
    }

    /// <summary>The next day everything lies where it was bought.</summary>
    [Fact]
    public void WhatWasPaidForIsTheirsWhetherItSitsOnACarOrNot()
    {
        using var car = new CarInPieces(ECarID.Pip);
        GlobalPlayerData player = car.World.Data.gpd;
        StrobeLightView light = car.Rules.Strobes.SpawnStrobe(EStrobeType.Strobe2, default, default)!;
        Assert.Same(light.data, Assert.Single(player.looseLights));

        light.Install(null, initPosition: false);
        car.View.Accessories.AddStrobeView(light);
        Assert.Empty(player.looseLights);

        light.UnInstall();
        Assert.Same(light.data, Assert.Single(player.looseLights));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // he looks, and keeps what he had
    public void ColorsOfALightAreTriedBeforeTheyAreTheirs(bool applies)
    {
        using var car = new CarInPieces(ECarID.Pip);
        StrobeLightView light = car.Rules.Strobes.SpawnStrobe(EStrobeType.Strobe2, default, default)!;
        car.View.Accessories.AddStrobeView(light);
        (StrobeLightController lights, Color before, Color green) = (car.View.Accessories.strobeLight, light.GetColor(main: true), new Color(0, 1, 0));

        lights.CacheAllStrobeSettingsAndSetPreview();
        lights.SetColor(light, green, main: true);
        Assert.Equal(green, light.GetColor(main: true));
        lights.StopPreviewMode(applies);

        Assert.Equal(applies ? green : before, light.GetColor(main: true));
        Assert.Equal(applies, light.data!.settings.hasColorOverrideMain);
    }

    /// <summary>A tank below its floor takes no room from luggage.</summary>
    [Theory]
    [InlineData(ECarID.Clerk)]
    [InlineData(ECarID.Pip)]
    public void ATrunkWithoutLoudspeakersHoldsACrate(ECarID id)
    {
        using var car = new CarInPieces(id);
        car.Rules.WholeCar.SetFullAssembledStateNoSave();
        foreach (string music in (string[])[CarAssembler.PlaceId_MusicAmp, CarAssembler.PlaceId_MusicMain])
            if (car.Rules.GetCurrentPart(music) is { } part)
            {
                car.Rules.TryUninstall(part);
                part.heldPart.PlaceAsDetached(new Vector3(9, 1, 9), Quaternion.Identity);
            }
        Assert.False(car.View.trunk!.PlaceItemToFreeSlot(Vector3.Zero, car.Stage.Content.Template("world/things/milk_crate").Spawn<TrunkItem>()!));
    }

    /// <summary>In whatever order they are brought.</summary>
    [Fact]
    public void AnEstateHoldsAWholeCake()
    {
        using var car = new CarInPieces(ECarID.Parson);
        foreach (int tier in (int[])[3, 2, 1])
            Assert.False(car.View.trunk!.PlaceItemToFreeSlot(Vector3.Zero, car.Stage.Content.Template($"world/things/cake_tier_{tier}").Spawn<TrunkItem>()!));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ACakeStandsBesideTheNitroAndNotInIt(bool isThereFirst)
    {
        var kits = new KitsSaves();
        kits.GetOrAddChosenKits(ECarID.Pip).SetChosenExclusive(EKitCategory.Nitro, "pip_nos_2");
        using var car = new CarInPieces(ECarID.Pip, kits: kits);
        if (!isThereFirst) Fit();
        TrunkItem[] tiers = [.. new[] { 1, 2, 3 }.Select(tier => car.Stage.Content.Template($"world/things/cake_tier_{tier}").Spawn<TrunkItem>()!)];
        Assert.All(tiers, tier => Assert.False(car.View.trunk!.PlaceItemToFreeSlot(Vector3.Zero, tier)));
        if (isThereFirst) Fit();
        car.Run(1);

        Bounds bottles = car.Part("nos").Object.GetInTree<MeshView>()!.Mesh!.Bounds.Placed(car.Part("nos").Transform.ToWorld);
        Assert.All(tiers, tier => Assert.True(MathF.Abs(tier.Transform.Position.X - bottles.Center.X) > (tier.SizeInTrunk.X + bottles.Size.X) / 2 - 0.01f, $"{tier.Object.Name} at {tier.Transform.Position}, bottles {bottles}"));

        void Fit()
        {
            Assert.True(car.Rules.TryInstallHeldPart(car.Part("nos")));
            car.Run(0.5f);
        }
    }

    [Fact]
    public void PeopleToysAndLuggageEachHaveASeatOfTheirOwn()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        CarSeats seats = car.View.Seats;
        CarTrunk trunk = car.View.trunk!;
        AccessorySocket bears = car.View.Accessories.toySocketList.Find(socket => socket.toySocketType == EToySocket.PassengerSeat)!;
        bears.Transform.Position = seats.seats[1].seat.Position;
        bears.toys.Add(new ToyView());
        for (int i = 0; i < 9 && !Load(); i++) ; // first into the trunk
        Assert.Equal([false, false, true], seats.seats.Skip(1).Select(seats.IsEmpty).Order());

        int free = seats.seats.FindIndex(1, seats.IsEmpty);
        seats.TakeSeat(free, "npc_ilka");
        Load();
        Assert.False(trunk.HasLuggageOn(seats.seats[free]));

        bool Load() => trunk.PlaceItemToFreeSlot(Vector3.Zero, car.Stage.Content.Template("world/things/milk_crate").Spawn<TrunkItem>()!);
    }

    [Theory]
    [InlineData(ECarID.Clerk)]
    [InlineData(ECarID.Nettle)]
    [InlineData(ECarID.Jackdaw)]
    public void ToysHangAtMirrorAndVentsAndSitOnTheSeat(ECarID id)
    {
        using var car = new CarInPieces(id);
        Assert.Equal(Enum.GetValues<EToySocket>().Where(place => place != EToySocket.None), car.View.Accessories.toySocketList.Select(socket => socket.toySocketType).Order());

        AccessorySocket[] vents = [.. car.View.Accessories.toySocketList.Where(socket => socket.toySocketType is EToySocket.Airvent or >= EToySocket.Airvent2)];
        Vector3[] places = [.. vents.Select(vent => vent.Transform.LocalPosition)]; // on the dashboard
        Assert.All(places, place => Assert.InRange(place.Y, -0.1f, 0.1f));
        Assert.Equal(0, places.Sum(place => place.X), 0.02f); // two on each side
    }

    [Fact]
    public void ASpeakerGoesIntoADoorAndOutOfItAgain()
    {
        using var car = new CarInPieces(ECarID.Pip);
        MusicCarPart speaker = Speakers.SpawnMultiSocketPart("mus_dynamic_common", null)!;
        speaker.SetMultisocketData(new MultisocketPartData(speaker.ID, speaker.PlaceID));
        MultiSocket door = car.View.Stereo.multiSockets[0];
        car.Build(door.carPart!.PlaceID);

        Assert.True(car.Rules.Speakers.TryInstallPartIntoMultiSocket(speaker, door));
        Assert.Equal(door.entityUID, Assert.Single(car.Rules.Container.partsData.multisocketParts).socketUid);
        Assert.True(speaker.Object.IsWithin(door.Object));
        Assert.False(car.Rules.TryUninstall((MainCarPart)door.carPart));
        Assert.Equal(["mus_dynamic_common"], car.Rules.Container.MustRemoveList);

        Assert.True(car.Rules.Speakers.TryUninstallMultisocketPart(speaker));
        Assert.Empty(car.Rules.Container.partsData.multisocketParts);
        Assert.Single(car.World.Data.gpd.looseSpeakers);
    }
}

using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class AssemblerTests
{
    [Fact]
    public void APartWaitsForTheLastBoltOfWhatItHangsOn()
    {
        using var car = new CarInPieces(ECarID.Pip);

        Assert.Equal(CarAssembler.PARENT_NOT_INSTALLED, car.Rules.Rules.IsPossibleToInstall("hub fl"));
        car.Rules.TryInstallHeldPart(car.Part("axle front"));
        car.TurnBolts("axle front", most: 3);
        Assert.Equal(CarAssembler.PARENT_NOT_INSTALLED, car.Rules.Rules.IsPossibleToInstall("hub fl"));
        car.TurnBolts("axle front", most: 1);
        Assert.Equal(CarAssembler.POSSIBLE_TO_INSTALL, car.Rules.Rules.IsPossibleToInstall("hub fl"));
        Assert.Equal(CarAssembler.ALREADY_INSTALLED, car.Rules.Rules.IsPossibleToInstall("axle front"));
    }

    [Fact]
    public void WhoeverHoldsAPartIsToldWhatMustComeFirst()
    {
        using var car = new CarInPieces(ECarID.Pip);

        car.Rules.SetHeldPart(car.Part("wheel fl"));
        Assert.Equal(["hub fl", "caliper assembly fl"], car.Rules.Container.MustInstallList);

        car.Rules.OnResetHeldPart(car.Part("wheel fl"));
        Assert.Empty(car.Rules.Container.MustInstallList);
    }

    [Fact]
    public void APartThatFellThroughTheFloorComesBack()
    {
        using var car = new CarInPieces(ECarID.Pip);
        MainCarPart battery = car.Part("battery");
        car.Run(2);
        Vector3 place = battery.Transform.Position;

        battery.WarpTo(new Vector3(0, -4, 0), Quaternion.Identity);
        battery.heldPart.SwitchPhysicsDetached();
        car.Run(4);

        Assert.InRange(Vector3.Distance(battery.Transform.Position, place), 0, 0.2f);
    }

    [Theory]
    [InlineData("door fl", "mirror l")]
    [InlineData("mus_main", "mus_amp")]
    public void APartStaysOnWhileAnotherHangsOnIt(string below, string above)
    {
        using CarInPieces car = new CarInPieces(ECarID.Pip).Build(below, above);
        List<string> told = [];
        car.Rules.Container.OnCarPartRemoved += told.Add;

        Assert.False(car.Rules.TryUninstall(car.Part(below)));
        Assert.Equal([above], car.Rules.Container.MustRemoveList);
        Assert.True(car.Rules.TryUninstall(car.Part(above)));
        Assert.True(car.Rules.TryUninstall(car.Part(below)));
        Assert.Equal([above, below], told);
        Assert.Equal(CarAssembler.PARENT_NOT_INSTALLED, car.Rules.Rules.IsPossibleToInstall(car.Part(above).ID));
    }

    /// <summary>Otherwise one would have to come off again before the other can be tightened.</summary>
    [Fact]
    public void NothingGoesOntoALoosePart()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        MainCarPart[] hanging = [.. car.Rules.Container.ConfigsMap.Values.Where(static config => config.ParentsIDs.Length > 0).Select(config => car.Part(config.placeId)).Where(static part => part != null)];
        Assert.Contains(car.Part("mus_controls"), hanging);
        Assert.All(hanging, part =>
        {
            car.Rules.WholeCar.SetFullAssembledStateNoSave();
            string below = car.Rules.GetConfigForId(part.ID)!.ParentsIDs[0];
            foreach (string place in (string[])[part.PlaceID, below]) car.Rules.SetUninstalled(place);
            car.Rules.SetInstalled(below, car.Part(below).ID);
            Assert.Equal(new Need("must install screws", below), car.Rules.NeededToInstall(part));
            Assert.False(part.Flags.IsMusic ? car.Rules.Music.TryInstallMusicHeldPart(part, ignoreRequirements: false) : car.Rules.TryInstallHeldPart(part));
        });
    }

    [Fact]
    public void WhoeverHelpsTightensWhatHangsLooseBeforeAnythingGoesOntoIt()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.TryInstallHeldPart(car.Part("dashboard"));

        Assert.Equal(["dashboard", "battery"], car.Rules.WholeCar.AssembleNextNParts(2).Select(part => part.PlaceID));
        Assert.True(car.Rules.IsFullInstalledPlaceID("dashboard"));
        Assert.True(Array.TrueForAll(((CarPartWithScrews)car.Part("dashboard")).Screws, bolt => bolt.isInstalled));
    }

    [Fact]
    public void TheWrenchFindsTheBoltsOfAPartThatWasOffBefore()
    {
        using CarInPieces car = new CarInPieces(ECarID.Pip).Build("battery");
        var battery = (CarPartWithScrews)car.Part("battery");
        car.Rules.TryUninstall(battery);
        car.Rules.TryInstallHeldPart(battery);
        car.Run(0.5f);
        battery.SetScrewsHighlighted([0]);
        car.Run(0.1f);

        Vector3 bolt = battery.Screws[0].Transform.Position;
        Assert.True(car.Stage.Physics.Ray(bolt + Vector3.UnitY, -Vector3.UnitY, 2, LayerMask.Of(Layer.Bolt), out Hit hit));
        Assert.Equal(battery.Screws[0].Object, hit.Object);
    }

    [Fact]
    public void AnInstalledPartFliesHomeAndMovesWithTheCar()
    {
        using var car = new CarInPieces(ECarID.Pip);
        MainCarPart hood = car.Part("hood");
        Assert.NotNull(hood.Object.Get<Body>());

        car.Build("hood").Run(0.5f);
        car.View.Transform.Position += new Vector3(0, 1, 0);
        car.Run(0.1f);

        Assert.Null(hood.Object.Get<Body>());
        Assert.Equal(1.888f, hood.Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void WhatIsTakenOffWhileItSettlesStaysInTheHands()
    {
        using var car = new CarInPieces(ECarID.Pip);
        MainCarPart tank = car.Part("coolant tank");
        Assert.True(car.Rules.TryInstallHeldPart(tank));
        car.Run(0.2f);
        Assert.True(car.Rules.TryUninstall(tank));
        Vector3 hands = tank.Transform.Position += Vector3.UnitY;
        car.Run(1);

        Assert.Equal(hands, tank.Transform.Position);
    }

    // The hand of the player may let a part fall at any moment of its flight; the car counts it from the first.
    [Fact]
    public void TheFirstCarBeginsHalfBuiltAndIsCompleteWithoutExtras()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        CarAssemblingContainer container = car.Rules.Container;
        Assert.Equal((28, 58), (container.installedCount, container.totalCount));

        car.Build("battery");
        Assert.Equal(0.5f, container.carData.progress);
        Assert.False(container.carData.canDrive);

        car.Build([.. container.partsConfig.sequence.Where(place => !car.Rules.IsAssembledPlaceID(place))]);
        Assert.Equal((1, true, true), (container.carData.progress, container.carData.canDrive, car.Rules.IsCarAssembled));
        Assert.Equal((4, 2, 1), (car.World.Data.statsData.wheelsAssembled, car.World.Data.statsData.doorsInstalled, car.World.Data.statsData.carsAssembled));
    }

    [Fact]
    public void ALooseBoltStopsTheDriveAndNotTheCar()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();
        MainCarPart wheel = car.Part("wheel rr");
        car.Rules.TryUninstall(wheel);
        car.Rules.TryInstallHeldPart(wheel);
        car.TurnBolts("wheel rr", most: 4);
        car.Rules.Progress.UpdateStateAndProgress();

        Assert.Equal((true, false, false), (car.Rules.IsCarAssembled, car.Rules.CanDrive, car.Rules.Progress.CheckIsAssembledFully()));
    }

    // Its place was ticked off with all others, and held the lid for good.
    [Fact]
    public void ASpoilerThatNobodyHasIsNotInTheWay()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Rules.WholeCar.SetFullAssembledState();

        Assert.False(car.View.State.nitroInstalled);
        Assert.True(car.Rules.TryUninstall(car.Part("trunk")));
    }

    [Fact]
    public void ASecondLookAtTheWorkshopLeavesTheFirstCarAsItIs()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        MainCarPart air = car.Part("air filter");
        car.Rules.TryUninstall(air);

        car.Rules.WholeCar.SetInstalledAndAssembledExcept(car.World.carPartList.Car10PartsToSetUnistalled);

        Assert.False(car.Rules.IsInstalledPlaceId("air filter"));
    }

    [Fact]
    public void WhatIsKnockedOffTakesAlongAllThatHangsOnIt()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        car.Build("wheel fl");

        car.Rules.Breakage.BreakOffCarPart(car.Part("axle front"), new Vector3(0, 1, 2));

        string[] gone = ["axle front", "hub fl", "hub fr", "caliper assembly fl", "caliper assembly fr", "wheel fl"];
        Assert.All(gone, place => Assert.Equal((false, Layer.BrokenPart), (car.Rules.IsInstalledPlaceId(place), car.Part(place).Object.Layer)));
        Assert.True(car.Rules.IsInstalledPlaceId("axle rear"));
    }

    [Fact]
    public void TheNextPartFollowsTheOrder()
    {
        using var car = new CarInPieces(ECarID.Clerk);

        Assert.Equal("battery", car.Rules.Sequence.FindNextPartInSequenceToAssemble()?.PlaceID);
        car.Part("battery").PickedUp(); // by somebody else
        Assert.Equal("light fl", car.Rules.Sequence.FindNextPartInSequenceToAssemble()?.PlaceID);
        Assert.DoesNotContain(car.Log, line => line.Contains("Error"));
    }

    [Fact]
    public void WhoKnowsHisWayIsLedToWhatLiesNearHimAndNotAnewAtEachStep()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        BuildSequence order = car.Rules.Sequence;
        Vector3 left = new(-6, 0, 0), right = new(6, 0, 0);
        foreach (string place in car.Rules.Container.partsConfig.sequence) car.Part(place).Transform.Position = new Vector3(0, 0, 20);
        (car.Part("light fl").Transform.Position, car.Part("washer tank").Transform.Position) = (left, right);

        Assert.Equal("light fl", NextAt(left, mayLieNearer: false));
        Assert.Equal("light fl", NextAt(right, mayLieNearer: false));
        Assert.Equal("washer tank", NextAt(right, mayLieNearer: true));

        string? NextAt(Vector3 place, bool mayLieNearer)
        {
            order.BuilderIsAt(place, mayLieNearer, isNewcomer: false);
            return order.FindNextPartInSequenceToAssemble()?.PlaceID;
        }
    }

    [Fact]
    public void WhatIsBegunIsFinishedBeforeWhatLiesNearer()
    {
        using var car = new CarInPieces(ECarID.Turnip);
        BuildSequence order = car.Rules.Sequence;
        Vector3 seat = car.Part("seat r").Transform.Position;
        car.Part("crankshaft").Transform.Position = seat + 4 * car.View.Transform.Right * MathF.Sign(car.View.Transform.PointToLocal(seat).X);
        order.BuilderIsAt(seat, mayLieNearer: true, isNewcomer: false);
        car.Build("block");
        order.GoOnFrom(car.Part("block"));

        Assert.Equal("crankshaft", order.FindNextPartInSequenceToAssemble()?.PlaceID);
    }

    /// <summary>Whatever lies nearest, nothing is shut in that is still to be done, nobody is sent back to a corner of the car, and it drives before it is a sight.</summary>
    [Theory]
    [MemberData(nameof(AllCars))]
    public void WhoeverFollowsTheGuideTakesNothingOffAgainAndComesToEachCornerOnce(ECarID model)
    {
        using var car = new CarInPieces(model);
        BuildSequence order = car.Rules.Sequence;
        order.BuilderIsAt(car.Part("hood").Transform.Position, mayLieNearer: false, isNewcomer: false);
        List<string> built = [];
        while (order.FindNextPartInSequenceToAssemble() is { } next && car.Rules.Container.partsConfig.sequence.Contains(next.PlaceID))
        {
            car.Build(next.PlaceID);
            built.Add(next.PlaceID);
            order.GoOnFrom(next);
            order.BuilderIsAt(car.Part("hood").Transform.Position, mayLieNearer: true, isNewcomer: false);
            if (car.View.State.engineCanBeAttached) car.Rules.Readiness.SetEngineAttachedState(true);
        }

        Assert.Equal(1, car.Rules.Container.carData.progress);
        CarPartsConfig config = car.Rules.Container.partsConfig;
        Assert.DoesNotContain(built[(built.IndexOf("hood") + 1)..], config.belowHood.Contains);
        List<int> corners = [.. built.Where(static place => place != "hood").Select(place => config.corners[place])];
        Assert.Equal(corners.Distinct().Count(), 1 + corners.Zip(corners.Skip(1)).Count(static step => step.First != step.Second));
        Assert.True(config.partsToDrive.Max(built.IndexOf) < built.IndexOf("grille"));
    }

    public static TheoryData<ECarID> AllCars => [.. GameContent.Shared.Asset<CarsDB>(CarsDB.File).configs.Keys];

    [Fact]
    public void TheWholeCarFliesTogether()
    {
        using var car = new CarInPieces(ECarID.Pip);
        car.Stage.Scenes.FindFirst<CarPartsViews>()!.StartRoutine(car.Rules.WholeCar.AnimatedAssembleFull(partDelay: 0.02f, partMoveTime: 0.3f));
        car.Run(2.5f);

        Assert.Equal(1, car.Rules.Container.carData.progress);
        Assert.All(car.Rules.Container.partsConfig.sequence, place => Assert.True(car.Part(place).Flags is { IsInstalled: true, IsAnimatingAssemble: false }, place));
        Assert.True(Vector3.Distance(car.Part("mirror l").Transform.Position, car.Part("mirror l").heldPart.GetWorldInstalledPosition()) < 0.001f);
    }
}

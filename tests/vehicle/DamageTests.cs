/*
 * Checks what collisions do to a car: dents, broken lamps, loosened or lost parts, and repairs. A
 * test either drives into an obstacle or calls Hit on Quorv_Damage with a box in the car's own
 * coordinates and a force. TestDrive supplies a car on a stage, while CarInPieces adds removable
 * parts, assembly rules and a view that switches between driving and assembling. Bending takes
 * real time beside the simulation, so tests sleep and step in bounded loops before they compare
 * meshes. A mesh counts as unbent when it is the same object as before or as its Whole.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>
/// xUnit runs the classes of one collection one after another. That matters here because tests
/// reach static state such as Quorv_SceneManager.Instance and Quorv_Events.
/// </summary>
[Collection(TheWorld.Name)]
public class DamageTests
{
    /// <summary>
    /// Follows one car through a whole accident. The first blow leaves the hood weakened but
    /// attached, 15 seconds at full throttle do not remove it, and a second blow does. Repair then
    /// has to undo the dents, the broken lamps, the lost hood and the wreck state together.
    /// </summary>
    [Fact]
    public void AWallDentsBreaksLampsAndLoosensTheHoodWhichOnlyAnotherHitTearsOff()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Magpie);
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        wall.Transform.Position = new Vector3(0, 1, 60);
        wall.Add(new BoxCollider { Size = new Vector3(12, 3, 1) });
        Quorv_Damage damage = drive.Car.Damage!;
        Quorv_DetachablePart hood = damage.Parts.Single(part => part.partType == DetachablePartType.Hood);
        MeshView panel = hood.Thing.Get<MeshView>()!;
        Mesh whole = panel.Mesh!;

        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => damage.IsDented, longest: 10);
        drive.Driver.throttleInput = 0;
        // The dent may be reported before the bent mesh has replaced the old one, so the test
        // waits for the reference to change before it measures anything.
        RunWhile(drive, () => panel.Mesh == whole);
        Assert.True(Foremost(panel.Mesh!) < Foremost(whole) - 0.05f);
        Assert.Contains(drive.Car.Lights!.Lights, light => light.IsBroken);
        Assert.InRange(hood.strength, 1, 50);

        // It stays on its last bolts until something else hits it.
        wall.Active = false;
        drive.Driver.throttleInput = 1;
        drive.Run(15);
        Assert.True(!hood.broken && drive.Car.speed > 80);
        var nose = new Vector3(0, 0.6f, 2);
        // Both corners of the box are the same point, which makes this a blow on a single spot.
        // The throttle is still fully open, so the car keeps moving while the hood comes off.
        damage.Hit(new Bounds(nose, nose), 3);
        drive.RunUntil(() => hood.broken, longest: 5);
        Assert.False(hood.Thing.Active);
        Assert.True(damage.IsWreck);

        damage.Repair();
        // Repair has to hand back the very mesh object from before the crash; an equal copy would
        // fail here.
        Assert.Same(whole, panel.Mesh);
        Assert.True(hood.Thing.Active && !damage.IsDented && !damage.IsWreck && drive.Car.Lights.Lights.All(light => !light.IsBroken));
    }

    /// <summary>
    /// The force passed to Hit is the impulse divided by 7500. Thus 3749 gives just under 0.5 and
    /// leaves no dent, while 3751 gives just over 0.5 and a dent of 0.05. A force of 3 gives 0.3, a
    /// tenth of it. At 12 a tenth would be 1.2, but the depth stops at 0.5.
    /// </summary>
    [Theory]
    [InlineData(3749, 0)]      // too weak
    [InlineData(3751, 0.05f)]
    [InlineData(22500, 0.3f)]
    [InlineData(90000, 0.5f)]  // never further than that
    public void ADentIsAsDeepAsTheHitWasHard(float impulse, float depth)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Magpie);
        Quorv_Damage damage = drive.Car.Damage!;
        MeshView hood = drive.Car.VisibleRoot.FindBelow("hood")!.GetInTree<MeshView>()!;
        Mesh whole = hood.Mesh!;
        Vector3 corner = whole.Vertices.ToArray().MaxBy(vertex => vertex.Position.Z).Position;
        // The foremost vertex goes from the hood's coordinates through world space into those of
        // the car, because Hit expects the latter. The blow then lands exactly on that vertex,
        // where the depth is measured.
        Vector3 point = drive.Car.VisibleRoot.Transform.PointToLocal(hood.Transform.PointToWorld(corner));
        damage.Hit(new Bounds(point, point), impulse / 7500);
        RunWhile(drive, () => damage.deformingNow);
        // The index is looked up in the unbent mesh and used in the bent one, which relies on
        // bending keeping the order of vertices.
        int index = Array.FindIndex(whole.Vertices.ToArray(), vertex => vertex.Position == corner);
        Assert.Equal(depth, Vector3.Distance(hood.Mesh!.Vertices[index].Position, corner), 0.015f);

        // In the mode the car starts with, this flag undoes the dent within 0.02 seconds. The
        // accurate mode, tested further down, is still at work after 0.1.
        damage.repairNow = true;
        drive.Run(0.02f);
        Assert.Same(whole, hood.Mesh);
    }

    [Fact]
    public void ABentBumperKeepsItsSection()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        Quorv_Damage damage = drive.Car.Damage!;
        // With part damage off the blow bends the bumper without also testing how well it is
        // attached.
        damage.partDamage = false;
        MeshView bumper = drive.Car.VisibleRoot.FindBelow("bumper front")!.GetInTree<MeshView>()!;
        Mesh whole = bumper.Mesh!;
        damage.Hit(new Bounds(new Vector3(0.4f, 0.3f, 2), new Vector3(0.85f, 0.8f, 2.1f)), 3);
        RunWhile(drive, () => bumper.Mesh == whole);
        (float Across, Vector3 Way)[] moved = [.. bumper.Mesh!.Vertices.ToArray().Zip(whole.Vertices.ToArray(), static (now, before) => (before.Position.X, now.Position - before.Position)).OrderBy(static one => one.X)];
        Assert.True(moved.Max(static one => one.Way.Length()) > 0.15f);
        // The vertices are sorted across the car, and two neighbours may differ in their
        // displacement by 0.01 plus their distance across. Vertices of one cross section have no
        // distance, so they must move together almost exactly; two that lie 0.05 apart may differ
        // by 0.06. A profile crushed flat or torn would break this.
        Assert.All(moved.Zip(moved.Skip(1)), static pair => Assert.InRange(Vector3.Distance(pair.First.Way, pair.Second.Way), 0, 0.01f + (pair.Second.Across - pair.First.Across)));
    }

    /// <summary>However often it was hit, and from where.</summary>
    [Fact]
    public void ANumberPlateStaysOnItsBentBumper()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        Quorv_Damage damage = drive.Car.Damage!;
        damage.partDamage = false;
        MeshView bumper = drive.Car.VisibleRoot.FindBelow("bumper front")!.GetInTree<MeshView>()!, plate = drive.Car.VisibleRoot.FindBelow("plate front")!.GetInTree<MeshView>()!;
        foreach (float side in (float[])[0.5f, -0.5f, 0.5f, 0])
        {
            // Each blow is 0.4 wide. Waiting for the bending to end before the next one makes the
            // dents add up on metal that is already bent.
            damage.Hit(new Bounds(new Vector3(side - 0.2f, 0.3f, 2), new Vector3(side + 0.2f, 0.8f, 2.1f)), 2);
            RunWhile(drive, () => damage.deformingNow);
        }
        Vector3[] corners = [.. CornersOf(plate)];
        Assert.True(corners.Max(static corner => corner.Z) < 2.05f);
        // Takes the outermost corner at either side of the plate and compares it with the foremost
        // bumper vertex less than 0.07 away across the car. The plate may sink in by 0.03 or stand
        // off by 0.05. Should the bumper have no vertex that near, Max throws and the test fails.
        foreach (Vector3 end in (Vector3[])[corners.MinBy(static corner => corner.X), corners.MaxBy(static corner => corner.X)])
            Assert.InRange(end.Z - CornersOf(bumper).Where(corner => MathF.Abs(corner.X - end.X) < 0.07f).Max(static corner => corner.Z), -0.03f, 0.05f);

        // Plate and bumper have transforms of their own, so their vertices can be compared only
        // after both are brought into the car's coordinates.
        IEnumerable<Vector3> CornersOf(MeshView view) => view.Mesh!.Vertices.ToArray().Select(corner => drive.Car.VisibleRoot.Transform.PointToLocal(view.Transform.PointToWorld(corner.Position)));
    }

    /// <summary>
    /// The speed in km/h becomes the impulse that would stop the whole car, scaled by the same 7500
    /// as in the dent test. For a car of 1000 kg, 14 km/h would give a force of about 0.52 and 35
    /// km/h about 1.3.
    /// </summary>
    [Theory]
    [InlineData(14, false)] // into the workbench while parking
    [InlineData(35, true)]
    public void ALampBreaksInACrashAndNotInATouch(float speed, bool breaks)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        Quorv_CarController car = drive.Car;
        Vector3 lamp = car.VisibleRoot.Transform.PointToLocal(car.Lights!.Lights[0].Transform.Position);
        car.Damage!.Hit(new Bounds(lamp, lamp), car.RB.Mass * speed / 3.6f / 7500);
        // Nothing is run between the blow and this check, so the lamp has to break within Hit
        // itself.
        Assert.Equal(breaks, car.Lights.Lights[0].IsBroken);
    }

    [Fact]
    public void WhoeverSitsInACarIsNoSheetMetal()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Magpie);
        SceneObject passenger = drive.Stage.Content.Template("models/person_ilka").Spawn();
        // Below the visible root the passenger hangs in the same tree as the bodywork, which is
        // where a search for meshes to bend could pick him up.
        passenger.SetParent(drive.Car.VisibleRoot, keepWorldPose: false);
        List<MeshView> body = [];
        passenger.GetInTree(body);
        Mesh?[] before = [.. body.Select(view => view.Mesh)];
        drive.Car.Damage!.Hit(new Bounds(new Vector3(-1, 0, -1), new Vector3(1, 2, 1)), 12);
        RunWhile(drive, () => drive.Car.Damage.deformingNow);
        // Without this, a model that has no meshes would pass the comparison below with two empty
        // lists.
        Assert.NotEmpty(before);
        Assert.Equal(before, body.Select(view => view.Mesh));
    }

    [Fact]
    public void AccurateDentsAndRepairsTakeTheirTime()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Magpie);
        Quorv_Damage damage = drive.Car.Damage!;
        damage.deformationMode = DeformationMode.Accurate;
        MeshView hood = drive.Car.VisibleRoot.FindBelow("hood")!.Get<MeshView>()!;
        Mesh whole = hood.Mesh!;
        var nose = new Vector3(0, 0.7f, 2);
        damage.Hit(new Bounds(nose, nose), 3);
        RunWhile(drive, () => hood.Mesh == whole);
        // In accurate mode the first replaced mesh is only the start of the dent. It may not stand
        // out further than the whole hood, and 1.2 seconds later the nose must have gone back by
        // at least another 0.1.
        float begun = Foremost(hood.Mesh!);
        drive.Run(1.2f);
        float dented = Foremost(hood.Mesh!);
        Assert.True(dented < begun - 0.1f && begun < Foremost(whole) + 0.001f && !damage.deformingNow, $"{Foremost(whole)} {begun} {dented}");

        damage.repairNow = true;
        drive.Run(0.1f);
        // After 0.1 seconds the repair has to be visibly under way but unfinished: at least 0.05
        // ahead of the dent and still 0.02 short of the whole hood.
        Assert.InRange(Foremost(hood.Mesh!), dented + 0.05f, Foremost(whole) - 0.02f);
        drive.Run(2);
        Assert.Same(whole, hood.Mesh);
        Assert.True(damage.repaired && !damage.repairNow);
    }

    [Fact]
    public void WhatThePlayersCarLosesCanBePickedUpAndFittedAgain()
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(1);
        Quorv_CarController car = game.View.Quorv;
        var nose = new Vector3(0, 0.6f, 2.08f);
        car.Damage!.Hit(new Bounds(nose, nose), 4.5f);

        MainCarPart hood = game.Part("hood");
        // Up to ten seconds at 30 m/s, about 108 km/h. The speed is set again before each step, so
        // neither the engine nor the damage decides how fast the car goes.
        for (int i = 0; i < 600 && hood.Flags.IsInstalled; i++)
        {
            car.RB.Velocity = car.Transform.Forward * 30;
            game.Run(1 / 60f);
        }
        Assert.False(hood.Flags.IsInstalled);
        // The lost hood stays in the scene as an object, unlike in the first test, where the torn
        // part is switched off. Otherwise nobody could pick it up.
        Assert.True(hood.Object.ActiveInTree);

        game.View.EnterState(ECarViewState.Assembling);
        Assert.True(game.Rules.TryInstallHeldPart(hood));
    }

    /// <summary>On the nose of his car he would see more of it than of the road.</summary>
    [Fact]
    public void AHoodLostInACrashDoesNotRideAlong()
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(1);
        MainCarPart hood = game.Part("hood");
        // Repeats a strong blow, off the middle, until the hood is gone; 20 tries are the limit,
        // and the check after the loop catches a hood that outlasts them.
        for (int i = 0; i < 20 && hood.Flags.IsInstalled; i++)
        {
            Vector3 nose = new(0.3f, 0.8f, 2);
            game.View.Quorv.Damage!.Hit(new Bounds(nose, nose), 8);
            game.Run(0.3f);
        }
        Assert.False(hood.Flags.IsInstalled);

        game.Run(2);
        // Measured from the car: a hood lying on the nose would be near the height of the blow,
        // 0.8, and one left on the ground stays below 0.5.
        Vector3 place = game.View.Transform.PointToLocal(hood.Transform.Position);
        Assert.True(place.Y < 0.5f, $"it lies at {place}");
    }

    /// <summary>Nobody collects the same hood after each race.</summary>
    [Fact]
    public void WhatFellOnTheRoadIsBackOnTheNextRoad()
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        // The mirror is taken off by the player and does not fall, so it must still be missing at
        // the end. It tells parts that fell apart from parts that were removed on purpose.
        Assert.True(game.Rules.TryUninstall(game.Part("mirror l")));
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(0.5f);
        foreach (string place in (string[])["bumper front", "hood"]) Assert.True(((ICarParts)game.View).TryThrowOff(game.Part(place).Object, Vector3.UnitZ));
        game.Run(1);

        game.Rules.Breakage.HangOnWhatFell(isShown: true);
        game.Run(0.5f);
        Assert.True(game.Part("hood").Flags.IsInstalled && game.Part("bumper front").Flags.IsInstalled && !game.Part("mirror l").Flags.IsInstalled);
        // Both parts are back on the car, but the bumper is listed as loose and the hood is not.
        // The next line makes sure that a loose bumper still counts as held.
        Assert.Equal(["bumper front"], game.Rules.Bolts.FindLoose()); // the hood has to open
        Assert.True(((ICarParts)game.View).IsHeld("bumper front"));
    }

    [Theory]
    [InlineData(ECarID.Clerk, "bumper front")]
    [InlineData(ECarID.Clerk, "bumper back")]
    [InlineData(ECarID.Pip, "hood")]
    public void WhatACarLosesThrowsItNowhereWhenItDrivesOverThat(ECarID id, string place)
    {
        using var game = new CarInPieces(id);
        game.Rules.WholeCar.SetFullAssembledState();
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(1);
        Quorv_CarController car = game.View.Quorv;
        MainCarPart part = game.Part(place);
        float stood = car.Transform.Position.Y;
        // A fixed seed gives the same tumbling in each run, so a failure can be repeated.
        var random = new Random(1);
        foreach (float speed in (float[])[25, 25, 35, 35, 60, 60, 80, 80, 80, 130, 130])
        {
            // Each round starts from the same place at the height at which the car came to rest,
            // with half a second for the suspension to settle. What one round did to the car's
            // pose does not reach the next.
            Quorv.Transport(car, new Vector3(0, stood, 0), Quaternion.Identity);
            game.Run(0.5f);
            car.RB.Velocity = new Vector3(0, 0, speed / 3.6f);
            game.Run(0.1f);
            // The part gets four fifths of the car's speed and a push downwards of less than 1
            // m/s, so the car catches up with it. At 130 km/h that is 28.9 against 36.1 m/s.
            Assert.True(((ICarParts)game.View).TryThrowOff(part.Object, car.RB.Velocity * 0.8f - Vector3.UnitY * random.NextSingle()));
            part.heldPart.rb!.TurningVelocity = new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 8;
            (float highest, float upright) = (0, 1);
            for (int i = 0; i < 120; i++)
            {
                // Holding the forward speed keeps the car from being stopped by the part, while
                // its vertical and sideways motion stays free to show a jolt.
                car.RB.Velocity = car.RB.Velocity with { Z = speed / 3.6f };
                game.Run(1 / 60f);
                (highest, upright) = (MathF.Max(highest, car.Transform.Position.Y - stood), MathF.Min(upright, car.Transform.Up.Y));
            }
            // The extremes of two seconds are judged rather than the final pose, since a car may
            // jump and land again. An upright value of 0.995 is a lean of about 5.7 degrees.
            Assert.True(highest < 0.1f && upright > 0.995f, $"{speed} km/h: {highest:0.00} m high, leans by {MathF.Acos(upright) * (180 / MathF.PI):0} degrees");
            Assert.True(game.Rules.TryInstallHeldPart(part));
            game.Run(0.5f);
        }
    }

    [Theory]
    [InlineData(0.6f, 0)] // a scratch
    [InlineData(6, 1)]
    public void WhoDrivesOnWithABentWheelIsToldOnceWhyHisCarPulls(float force, int told)
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(1);
        Quorv_CarController car = Quorv_SceneManager.Instance.activePlayerVehicle = game.View.Quorv;
        int heard = 0;
        // Other messages come through the same event, so just the one with this translated text is
        // counted.
        void Hear(string text) => heard += text == RLM.Translate("drive_wheel_bent") ? 1 : 0;
        Quorv_Events.OnQuorvUIInformer += Hear;
        Vector3 corner = new(0.8f, 0.5f, -2.05f);
        car.Damage!.Hit(new Bounds(corner, corner), force);
        // Fifteen seconds at 10 m/s, long enough for a message that wrongly repeats itself to be
        // counted twice.
        for (int i = 0; i < 900; i++)
        {
            car.RB.Velocity = car.Transform.Forward * 10;
            game.Run(1 / 60f);
        }
        // The event is static and would otherwise go on calling this handler after the test.
        Quorv_Events.OnQuorvUIInformer -= Hear;
        Assert.Equal(told, heard);
    }

    [Fact]
    public void ABumperFittedWhileTheEngineRunsDoesNotThrowTheCar()
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(1);
        MainCarPart bumper = game.Part("bumper front");
        Assert.True(((ICarParts)game.View).TryThrowOff(bumper.Object, Vector3.UnitZ));
        // Moves the bumper well ahead of the car, so that fitting it means a jump of several
        // metres back to its place. If that pushed the car's body, the loop below would see it.
        bumper.WarpTo(game.View.Transform.PointToWorld(new Vector3(0, 1, 5)), Quaternion.Identity);
        game.Run(2);
        Vector3 stood = game.View.Transform.Position;
        Assert.True(game.Rules.TryInstallHeldPart(bumper));
        float furthest = 0;
        for (int i = 0; i < 120; i++)
        {
            game.Run(1 / 60f);
            // Keeps the largest distance of all steps, because a car that is jolted and rolls back
            // would look fine at the end.
            furthest = MathF.Max(furthest, Vector3.Distance(stood, game.View.Transform.Position));
        }
        Assert.InRange(furthest, 0, 0.05f);
        game.View.EnterState(ECarViewState.Assembling);
        Assert.All(bumper._colliders, static collider => Assert.True(collider.Enabled)); // to be aimed at
    }

    [Fact]
    public void ACrashLoosensBoltsAndWhoeverTightensAPartTakesTheDentsOutOfThatAlone()
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(0.5f);
        Quorv_Damage damage = game.View.Quorv.Damage!;
        // However often he rubs along a wall or another car.
        for (int i = 0; i < 9; i++) Hit(new Vector3(0, 0.6f, 2.08f), 0.9f);
        Assert.Empty(game.Rules.Bolts.FindLoose());

        Hit(new Vector3(0, 0.6f, 2.08f), 3);
        Hit(new Vector3(0, 0.6f, -2.08f), 3);
        // Sorted, so the test does not depend on the order in which loose parts are found. Loose
        // bolts lower the progress below 1 but leave the car assembled and fit to drive.
        Assert.Equal(["bumper back", "bumper front"], game.Rules.Bolts.FindLoose().Order());
        Assert.True(game.Rules is { CanDrive: true, IsCarAssembled: true, Container.progress.Value: < 1 });

        for (int i = 0; i < 2000 && !(IsBent("hood") && IsBent("bumper front") && IsBent("bumper back")); i++)
        {
            Thread.Sleep(5); // sheet metal is bent beside the game
            game.Run(0.02f);
        }
        game.View.State.isInsideGarage = true;
        game.View.EnterState(ECarViewState.Assembling);
        // The largest integer stands for as many turns as the bolts will take. Tightening one
        // bumper must straighten that one and leave the other two parts bent.
        game.TurnBolts("bumper back", int.MaxValue);
        Assert.Equal((true, true, false), (IsBent("hood"), IsBent("bumper front"), IsBent("bumper back")));
        game.TurnBolts("bumper front", int.MaxValue);
        Assert.Equal((true, false, 1), (IsBent("hood"), IsBent("bumper front"), game.Rules.Container.progress.Value));

        // Copied before Repair, which may change the list. Replaying the blows must bend the hood
        // but not the bumpers tightened since, so the saved hits have to reflect what was already
        // straightened.
        SavedHit[] saved = [.. damage.Hits];
        damage.Repair();
        damage.BendAgain(saved);
        for (int i = 0; i < 2000 && !IsBent("hood"); i++)
        {
            Thread.Sleep(5);
            game.Run(0.02f);
        }
        Assert.Equal((true, false, false), (IsBent("hood"), IsBent("bumper front"), IsBent("bumper back")));

        void Hit(Vector3 place, float force) => damage.Hit(new Bounds(place, place), force);
        // A part without a mesh counts as straight; otherwise it is bent as soon as its mesh is
        // another object than the whole one it came from.
        bool IsBent(string place) => game.Part(place).Object.GetInTree<MeshView>()!.Mesh is { } mesh && mesh != mesh.Whole;
    }

    /// <summary>Or it would hang in the air before that.</summary>
    [Fact]
    public void ABumperThatIsStraightAgainLeansOnTheNoseThatIsStillBent()
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        MeshView bumper = game.Part("bumper front").Object.GetInTree<MeshView>()!;
        float straight = Foremost(bumper.Mesh!);
        game.View.State.engineRunning = true;
        game.View.EnterState(ECarViewState.FreeDrive);
        game.Run(0.5f);
        game.View.Quorv.Damage!.Hit(new Bounds(new Vector3(-0.75f, 0.3f, 2.08f), new Vector3(0.75f, 0.8f, 2.08f)), 4);
        Until(() => Foremost(bumper.Mesh!) < straight - 0.1f);
        game.View.State.isInsideGarage = true;
        game.View.EnterState(ECarViewState.Assembling);
        // Tightening straightens the bumper at once: the next line measures it without running the
        // game in between. Only afterwards does it move back against the nose.
        game.Rules.Bolts.SetAllScrewsInstalled(game.Part("bumper front"));
        Assert.Equal(straight, Foremost(bumper.Mesh!), 0.001f);
        Until(() => Foremost(bumper.Mesh!) < straight - 0.1f);

        Vector3[] moved = [.. bumper.Mesh!.Vertices.ToArray().Zip(bumper.Mesh.Whole.Vertices.ToArray(), static (now, before) => now.Position - before.Position)];
        // Compares the displacement of each vertex with that of the first. If all agree within
        // 0.1, the bumper was shifted as a whole and not dented again.
        Assert.All(moved, way => Assert.Equal(0, Vector3.Distance(way, moved[0]), 0.1f));

        void Until(Func<bool> isSo)
        {
            for (int i = 0; i < 2000 && !isSo(); i++)
            {
                Thread.Sleep(5); // sheet metal is bent beside the game
                game.Run(0.02f);
            }
            // Unlike RunWhile, this fails by itself when the limit is reached.
            Assert.True(isSo());
        }
    }

    [Fact]
    public void ABumperWithoutADentLeansOnABentNoseBeforeItIsTight()
    {
        using var game = new CarInPieces(ECarID.Clerk);
        game.Rules.WholeCar.SetFullAssembledState();
        game.View.State.isInsideGarage = true;
        game.View.EnterState(ECarViewState.Assembling);
        MainCarPart bumper = game.Part("bumper front");
        MeshView look = bumper.Object.GetInTree<MeshView>()!;
        float straight = Foremost(look.Mesh!);
        Assert.True(game.Rules.TryUninstall(bumper));
        // The blow is replayed while the bumper is off, so the nose is bent and the bumper has no
        // dent of its own.
        game.View.Quorv.Damage!.BendAgain([new SavedHit { from = new Vector3(-0.75f, 0.3f, 2.08f), to = new Vector3(0.75f, 0.8f, 2.08f), force = 4 }]);
        Assert.True(game.Rules.TryInstallHeldPart(bumper));
        for (int i = 0; i < 8000 && Foremost(look.Mesh!) > straight - 0.1f; i++)
        {
            Thread.Sleep(5); // sheet metal is bent beside the game
            game.Run(0.02f);
        }
        Assert.InRange(Foremost(look.Mesh!), straight - 0.5f, straight - 0.1f);
        Mesh leaning = look.Mesh!;
        game.TurnBolts("bumper front", int.MaxValue);
        // Since the bumper merely leans, tightening has to leave its mesh object alone, where a
        // dented one would be straightened.
        Assert.Same(leaning, look.Mesh); // there was nothing to take out of it
    }

    /// <summary>In the middle, where the wall met it.</summary>
    /// <summary>Sheet metal is bent beside the game.</summary>
    static void RunWhile(TestDrive drive, Func<bool> bends)
    {
        // Gives up after 2000 rounds, at least 20 real seconds, and returns without a failure, so
        // callers have to check the result themselves.
        for (int i = 0; i < 2000 && bends(); i++)
        {
            Thread.Sleep(10);
            drive.Run(0.02f);
        }
    }

    /// <summary>
    /// Looks at vertices less than 0.2 from the middle, in the mesh's own coordinates. Results are
    /// comparable between states of one part, not between different parts.
    /// </summary>
    static float Foremost(Mesh mesh) => mesh.Vertices.ToArray().Where(corner => MathF.Abs(corner.Position.X) < 0.2f).Max(corner => corner.Position.Z);
}

/*
 * Plays repair orders on a spawned car, from single hand-made steps to each order in the config.
 * Begin spawns the car, wraps it in an OrderWork and starts it. The tests then move parts, fasten
 * bolts or fill paint cells, or let FinishStep do it, and ask TryAdvance whether the current step
 * has ended. Car.Run lets the world's time pass in between, for whatever needs time to settle.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class OrderWorkTests
{
    static readonly RepairOrdersConfig orders = GameContent.Shared.Asset<RepairOrdersConfig>(RepairOrdersConfig.File);

    /// <summary>
    /// The cases are absolute indices, so an order added to the config is tested without a change
    /// here.
    /// </summary>
    public static TheoryData<int> All => [.. Enumerable.Range(0, orders.GetTotalOrdersCount())];

    [Theory, MemberData(nameof(All))]
    public void EveryOrderCanBeFinishedAndLeavesAWholeCar(int index)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        OrderWork work = Begin(car, orders.GetOrderByAbsoluteIndex(index)!);
        // An order that would advance untouched has a first step with nothing to do.
        Assert.False(work.TryAdvance());

        // This cannot run forever: each round either advances one step or fails at the TryAdvance
        // below.
        for (int step = 0; !work.IsComplete; step++)
        {
            Assert.Equal(step, work.stepsCompleted);
            Assert.InRange(work.ShareDone(), 0, 0.99f);
            // Only steps with surface work need a canvas. The cells of each place are summed over
            // its surfaces: with 0 there would be nothing to do, and more than 400 is held to be
            // too many.
            if (work.CurrentStep.Work != null)
                foreach (string place in work.Targets) Assert.InRange(work.CanvasOf(place)!.paintSurfaces.Sum(surface => surface.totalCells), 1, 400);
            work.FinishStep();
            car.Run(0.5f);
            Assert.True(work.TryAdvance(), $"step {step + 1} of {work.Order.id} does not end");
        }

        Assert.True(work.Car.Progress.CheckAllInstalled(work.Car.Container.partsConfig.sequence));
        Assert.Null(work.Car.Surfaces.SurfaceJob);
        // The nearest car part above each plate socket must be a sound one, so the plate has to
        // move along when its part is replaced. The cast gives the list a type that foreach can
        // walk.
        foreach (bool rear in (bool[])[false, true]) Assert.False(work.Car.CarView!.Accessories.GetNumberPlateSocket(rear)!.Object.GetUpwards<MainCarPart>()!.Flags.broken, "the plate stays on the scrap");
        Assert.DoesNotContain(car.Log, line => line.Contains("Error", StringComparison.Ordinal));
    }

    /// <summary>Only polish waits for the paint below it.</summary>
    [Theory, MemberData(nameof(All))]
    public void TheJobsOfAnOrderAreDoneInWhicheverOrderThePlayerLikes(int index)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        OrderWork work = Begin(car, orders.GetOrderByAbsoluteIndex(index)!);
        // An index, not a count: an order of three steps has last = 2.
        int last = work.Order.steps.Count - 1;
        // Runs backwards and leaves out step 0, which serves below as the step to turn away to. A
        // refused turn is accepted only for polish.
        for (int step = last; step > 0; step--)
            if (!work.TurnTo(step)) Assert.Equal(SurfaceWork.Polish, work.Order.steps[step].Work);
            else if (work.CurrentStep.Work != null)
            {
                // Some targets may have no canvas, so the first that has one is used.
                PaintCanvas canvas = work.Targets.Select(work.CanvasOf).First(static canvas => canvas != null)!;
                Assert.True(canvas.FindOpenPatch(default, out Vector3 patch));
                // Six strokes on one patch begin the work without finishing it, which the range
                // below relies on. Only paint work gives the brush a colour; other work leaves it
                // null.
                for (int stroke = 0; stroke < 6; stroke++) canvas.Paint(new Brush { brushColor = work.CurrentStep.Work == SurfaceWork.Paint ? work.CurrentStep.targetColor : null }, patch, default, isCorrect: true);
                float share = work.ShareDone();
                Assert.InRange(share, 0.001f, 0.99f);
                // If step 0 refuses the turn, there is no coming back to test.
                if (!work.TurnTo(0)) continue;
                // What he has begun stays begun.
                Assert.True(work.TurnTo(step));
                Assert.Equal(share, work.ShareDone());
            }

        // Now the order is finished from the back, each round taking the latest step that can be
        // worked on.
        for (int round = 0; !work.IsComplete; round++)
        {
            // Allows two rounds for each step: with three steps last is 2, so rounds 0 to 5 pass
            // and a seventh fails. This also ends the loop if the order gets stuck.
            Assert.InRange(round, 0, 2 * last + 1);
            // The body is empty because the condition does the work: TurnTo switches when it
            // succeeds. The search also stops at the current step, so that a refusal there does
            // not lead on to an earlier one.
            for (int step = last; step >= 0 && !work.TurnTo(step) && step != work.Current; step--) { }
            work.FinishStep();
            car.Run(0.5f);
            // The result is not checked, since a step that does not end is simply tried again
            // until the rounds run out.
            work.TryAdvance();
        }
        Assert.True(work.Car.Progress.CheckAllInstalled(work.Car.Container.partsConfig.sequence));
    }

    [Theory]
    [InlineData(StepType.BalanceTires, "wheel fl", true)]
    [InlineData(StepType.Custom, "door fl", false)] // its mirror comes off with it
    public void WheelsComeUnbalancedAndCarsInPieces(StepType type, string place, bool isOn)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        OrderWork work = Begin(car, new RepairOrder { id = "order_00", carID = ECarID.ClerkOrder, steps = [new RepairOrderStep { stepType = type, targetParts = [place] }] });
        CarAssembler rules = work.Car;
        MainCarPart part = rules.GetCurrentPart(place)!;

        // The wheel starts on the car and the door off it, yet neither counts as any share of the
        // step.
        Assert.Equal((isOn, false, 0f), (part.Flags.IsInstalled, work.TryAdvance(), work.ShareDone()));
        Assert.False(part.Flags.locked);
        // Only the wheel has to come off first. The door already lies beside the car.
        if (isOn) Assert.True(rules.TryUninstall(part));
        part.Flags.isBalanced = true;
        Assert.True(rules.TryInstallHeldPart(part));
        rules.Bolts.SetAllScrewsInstalled(part);
        // Balanced and bolted on, the wheel ends its step. The door is on too, but its mirror is
        // still missing.
        Assert.Equal(isOn, work.TryAdvance());

        work.FinishStep();
        // The wheel's only step has already ended, so there is nothing left to advance. For the
        // door FinishStep adds what was missing, and the step ends here.
        Assert.Equal(!isOn, work.TryAdvance());
        Assert.True(work.IsComplete);
    }

    [Theory]
    [InlineData(0.8f, true)]
    [InlineData(0.5f, false)] // half a bumper is still seen
    public void TheLastSpecksOfAWashGoWithTheLastStroke(float ofTheBumper, bool isDone)
    {
        using var car = new CarInPieces(ECarID.Clerk);
        // The first order that begins with washing, so its wash is the current step right after
        // Begin.
        OrderWork work = Begin(car, Enumerable.Range(0, orders.GetTotalOrdersCount()).Select(index => orders.GetOrderByAbsoluteIndex(index)!).First(static order => order.steps[0].stepType == StepType.Clean));
        foreach (string place in work.Targets)
        {
            PaintSurface surface = work.CanvasOf(place)!.paintSurfaces[0];
            // Every other place is washed completely, so the back bumper alone decides the result.
            float share = place == "bumper back" ? ofTheBumper : 1;
            PaintSurface.Cell[] cells = [.. surface.cells.Where(static cell => !cell.ignored)];
            // Cells are filled directly instead of by strokes. The array is a copy, but it holds
            // the surface's own cell objects. With 200 cells and a share of 0.8, the first 160 are
            // filled.
            foreach (PaintSurface.Cell cell in cells.Take((int)(cells.Length * share))) cell.time = PaintSurface.FillTime;
            // A stroke far from the car: it is made for what follows a hit, not for the cells it
            // would cover.
            surface.TryRecordHit(new Vector3(1000), add: true);
        }
        Assert.Equal(isDone, work.TryAdvance());
    }

    [Fact]
    public void AMirrorBelongsOntoTheNewDoorAndTheOldOneDoesNotFit()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        OrderWork work = Begin(car, orders.GetOrderByAbsoluteIndex(1)!);
        CarAssembler rules = work.Car;
        MainCarPart worn = rules.GetCurrentPart("door fl")!, mirror = rules.GetCurrentPart("mirror l")!, door = rules.GetNotBroken("door fl")!;

        Assert.InRange(Vector3.Distance(door.Transform.Position, worn.Transform.Position), 0, 3); // not among the places of a whole car in pieces
        Assert.False(rules.TryUninstall(worn)); // the mirror is in the way
        // The order matters: && takes the mirror off first, and only then can the door follow.
        Assert.True(rules.TryUninstall(mirror) && rules.TryUninstall(worn));
        Assert.False(rules.TryInstallHeldPart(worn));
        Assert.True(rules.TryInstallHeldPart(door));
        rules.Bolts.SetAllScrewsInstalled(door);
        // The door is on and bolted but the mirror is not, so half of the step is done.
        Assert.Equal((false, 0.5f), (work.TryAdvance(), work.ShareDone()));
        Assert.True(rules.TryInstallHeldPart(mirror));
        Assert.False(work.TryAdvance()); // its bolt is loose
        rules.Bolts.SetAllScrewsInstalled(mirror);

        // The values are read from left to right, so stepsCompleted is read after the advance and
        // is already 1.
        Assert.Equal((true, 1), (work.TryAdvance(), work.stepsCompleted));
        car.Run(1);
        // Whatever becomes of the old door in that second, the mirror must not hang on it any
        // more.
        Assert.True(mirror.Object.Parent != worn.Object);
    }

    [Fact]
    public void AWornPartShowsItsTroubleAndIsKnownOnlyToWhoeverChecksItOrHasSearchedForLong()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        OrderWork work = Begin(car, new RepairOrder { id = "order_00", carID = ECarID.ClerkOrder, steps = [new RepairOrderStep { stepType = StepType.Repair, targetParts = ["bumper front", "wheel fl"] }] }, seconds: 1);
        car.World.repairOrdersCfg = orders;
        var worn = new WornParts(work, car.World);
        MainCarPart bumper = work.Car.GetCurrentPart("bumper front")!, spare = work.Car.GetNotBroken("bumper front")!;

        // A tenth of a second is too short to find anything by searching, so the checks below see
        // the untouched state.
        worn.Follow(0.1f, isGuided: false);
        // Until the trouble is found the bumper has no name to show and is locked, and its spare
        // is not in the scene.
        Assert.Equal((0, "", true, false), (worn.CountFound(0), bumper.NamedAs, bumper.Flags.locked, spare.Object.ActiveInTree));
        // The end of the mesh at its smallest X is the one measured: turned into world space, it
        // must lie at least 0.1 below the installed height and still 0.05 above zero.
        float edge = bumper.Object.Get<MeshView>()!.Mesh!.Bounds.Min.X;
        Assert.InRange(bumper.Transform.PointToWorld(new Vector3(edge, 0, 0)).Y, 0.05f, bumper.heldPart.GetWorldInstalledPosition().Y - 0.1f); // it hangs, but not into the floor
        // The fender is no target of this step, so checking it finds nothing.
        work.Car.GetCurrentPart("fender fl")!.Checked!();
        Assert.Equal(0, worn.CountFound(0));
        bumper.Checked!();
        // Finding the bumper unlocks it and brings out its spare.
        Assert.Equal((1, false, true), (worn.CountFound(0), bumper.Flags.locked, spare.Object.ActiveInTree));
        // Nobody checks the wheel: a minute of searching alone must find it and raise the count to
        // 2.
        for (int second = 0; second < 60; second++) worn.Follow(1, isGuided: false);
        Assert.Equal(2, worn.CountFound(0));

        Assert.True(work.Car.TryUninstall(bumper) && work.Car.TryInstallHeldPart(spare));
        car.Run(2);
        worn.Follow(1, isGuided: true);
        // Follow must leave the new bumper as it was installed and not let it hang like the worn
        // one.
        Assert.Equal(spare.heldPart.installedRotation, spare.Transform.LocalRotation);
    }

    [Fact]
    public void BelowTheNewHoodTheNewBatteryIsSeenAndFitsOnlyWhenThatIsOpen()
    {
        using var car = new CarInPieces(ECarID.Clerk);
        OrderWork work = Begin(car, new RepairOrder { id = "order_00", carID = ECarID.ClerkOrder, steps = [new RepairOrderStep { stepType = StepType.Repair, targetParts = ["battery", "hood"] }] }, seconds: 1);
        (CarAssembler rules, CarDoors doors) = (work.Car, work.Car.CarView!.Doors);
        (MainCarPart worn, MainCarPart battery, MainCarPart hood) = (rules.GetCurrentPart("hood")!, rules.GetNotBroken("battery")!, rules.GetNotBroken("hood")!);
        Assert.True(battery.Object.Get<MeshView>()!.Enabled);

        Assert.True(rules.TryUninstall(worn) && rules.TryUninstall(rules.GetCurrentPart("battery")!));
        Assert.True(rules.TryInstallHeldPart(hood));
        rules.Bolts.SetAllScrewsInstalled(hood);
        // The hood is done, but the battery of the same step is still missing.
        Assert.False(work.TryAdvance());
        car.Run(1);
        // ShutLidOver names the closed lid above a place, and null means that the way is free. It
        // must know the new hood, not the one taken off.
        Assert.Same(hood, doors.ShutLidOver("battery"));
        ((DoorCarPart)hood).ForceOpen();
        car.Run(1);
        Assert.Null(doors.ShutLidOver("battery"));
    }

    /// <summary>
    /// Gives each test a started order on its own car, placed 20 along X. With seconds above 0 the
    /// car has that long to settle before OrderWork sees it.
    /// </summary>
    static OrderWork Begin(CarInPieces workshop, RepairOrder order, float seconds = 0)
    {
        SceneObject point = workshop.Spawner.Object.AddChild("customer");
        point.Transform.Position = new(20, 0, 0);
        CarAssembler car = workshop.Await(workshop.Spawner.SpawnOrderCar(order.carID, point.Transform, limitParts: false))!.Assembler!;
        // Set before the work begins, so that parts off the car stay visible to the tests.
        car.HideDetached = false;
        if (seconds > 0) workshop.Run(seconds);
        var work = new OrderWork(order, orders, car);
        // Begin hands out its work as a sequence, which has to be walked to the end. The strings
        // themselves are not needed.
        foreach (string _ in work.Begin()) { }
        return work;
    }
}

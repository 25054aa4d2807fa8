/*
 * Checks painting, washing and polishing on the cars of customers, which the nested CustomersCar
 * spawns beside a Clerk in the workshop. Prepare puts canvases on the named parts, and Surfaces
 * then opens or closes them for one kind of work. Tests paint a canvas directly, or through
 * WalkAndSpray from where a player could stand. Progress is read from the cells of the
 * PaintSurface that belongs to a canvas.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class PaintTests
{
    static readonly Color green = new(0, 1, 0);
    static readonly Brush greenPaint = new() { brushColor = green };

    /// <summary>All that any order wants painted, washed or polished, by car.</summary>
    [Theory]
    [InlineData(ECarID.ClerkOrder, 11)]
    [InlineData(ECarID.PipOrder, 2)]
    [InlineData(ECarID.ParsonOrder, 11)]
    public void EverythingCustomersWantDoneCanBeReachedByWalkingAroundTheirCars(ECarID id, int surfaces)
    {
        using var car = new CustomersCar(id);
        int asked = 0;
        car.Rules.RepairOrderCallback += () => asked++;
        var orders = GameContent.Shared.Asset<RepairOrdersConfig>(RepairOrdersConfig.File);
        // Steps without work are left out, and a part that several orders name is taken once.
        string[] painted = [.. orders.orderGroups.SelectMany(group => group.orders).Where(order => order.carID == id).SelectMany(order => order.steps)
            .Where(step => step.Work != null).SelectMany(step => orders.TargetsOf(step, car.Rules.Container.partsConfig)).Distinct()];
        // The fixed number keeps the test honest: if the query found nothing, the loop below would
        // pass without checking a thing.
        Assert.Equal(surfaces, painted.Length);
        List<PaintCanvas> canvases = car.Prepare(painted);
        car.Rules.Surfaces.SetPartsPaintable([.. painted], true, green, canvases);

        Assert.Equal(painted.Length, canvases.Count);
        foreach (PaintCanvas canvas in canvases)
        {
            PaintSurface surface = Assert.Single(canvas.paintSurfaces);
            Assert.InRange(surface.totalCells, 8, 250);

            // Spray can reach neighbouring cells too; those are done by the time their turn comes
            // and cost no walk.
            foreach (PaintSurface.Cell cell in surface.cells.Where(cell => !cell.ignored)) car.WalkAndSpray(surface, cell);

            Assert.Equal(surface.totalCells, surface.filledCells);
            Assert.Equal(green, car.ColorOf(canvas));
        }
        Assert.True(asked >= painted.Length);
    }

    [Fact]
    public void ThreeStrokesAreTooFewAndAWrongColorUndoesThem()
    {
        using var car = new CustomersCar(ECarID.ClerkOrder);
        PaintCanvas hood = car.Prepare("hood").Single();
        PaintSurface surface = hood.paintSurfaces.Single();
        Vector3 spot = surface.Transform.PointToWorld(surface.cells.First(cell => !cell.ignored).center);

        // Right strokes add up at a spot and count as filled only with the fourth. A single wrong
        // one brings the filled cells back to zero.
        for (int i = 0; i < 3; i++) hood.Paint(greenPaint, spot, default, isCorrect: true);
        Assert.Equal(0, surface.filledCells);
        hood.Paint(greenPaint, spot, default, isCorrect: true);
        Assert.True(surface.filledCells > 0);
        hood.Paint(greenPaint, spot, default, isCorrect: false);
        Assert.Equal(0, surface.filledCells);
    }

    [Fact]
    public void AHoodIsWashedInSecondsAndNotAtATouch()
    {
        using var car = new CustomersCar(ECarID.PipOrder);
        PaintCanvas hood = car.Prepare("hood").Single();
        // The brush comes from the washer's own template, so the time measured below follows the
        // content.
        Brush water = Stage.Current.Content.Template("workshop/props/washer_lance").Spawn<PaintCleaner>()!.brush;

        int strokes = 0;
        // Each round asks for a place that is still open and puts one stroke there, until none is
        // found.
        for (Vector3 place = default; hood.FindOpenPatch(place, out place); strokes++) hood.Paint(water, place, default, isCorrect: true);
        // At 0.05 seconds a stroke, the range allows 60 to 160 strokes.
        Assert.InRange(strokes * 0.05f, 3, 8);
    }

    /// <summary>
    /// Added over the three channels, the second color is off by 0.1 + 0.1 + 0.15 = 0.35 and
    /// passes; the third is off by 0.2 + 0.1 + 0.15 = 0.45 and does not.
    /// </summary>
    [Theory]
    [InlineData(0.62f, 0.88f, 0.78f, true)]
    [InlineData(0.72f, 0.98f, 0.93f, true)] // 0.35 off
    [InlineData(0.82f, 0.98f, 0.93f, false)]
    [InlineData(0.75f, 0.12f, 0.1f, false)]
    public void CustomersWhoWantMintTakeWhatIsCloseToIt(float red, float green, float blue, bool isRight) =>
        Assert.Equal(isRight, new Brush { brushColor = new Color(red, green, blue) }.IsRight(new Color(0.62f, 0.88f, 0.78f)));

    [Fact]
    public void EachStepOfAnOrderOpensItsOwnSurfaces()
    {
        using var car = new CustomersCar(ECarID.ClerkOrder);
        List<PaintCanvas> canvases = car.Prepare("base", "hood", "trunk");
        CarPartFlags hood = car.Rules.GetCurrentPart("hood")!.Flags, trunk = car.Rules.GetCurrentPart("trunk")!.Flags;

        car.Rules.Surfaces.SetPartsPaintable(["hood", "base"], true, green, canvases);
        // The base keeps its state in paint data of its own, while hood and trunk carry it in
        // their part flags.
        Assert.True(hood.paintable && !trunk.paintable && car.Rules.Surfaces.GetCarBasePaintData()!.paintable);
        Assert.Equal(["base", "hood"], canvases.Where(canvas => canvas.paintSurfaces[0].Enabled).Select(canvas => canvas.entityUID));

        // Naming the hood alone must also close the base, which the step before had opened, and
        // end the painting of the hood.
        car.Rules.Surfaces.SetPartsPolishable(["hood"], true, green, canvases);
        Assert.True(hood is { paintable: false, polishable: true });
        Assert.Equal(["hood"], canvases.Where(canvas => canvas.paintSurfaces[0].Enabled).Select(canvas => canvas.entityUID));
    }

    [Fact]
    public void ACustomersCarIsCompleteLockedAndNobodysAchievement()
    {
        using var car = new CustomersCar(ECarID.PipOrder);

        // The rules call the car assembled, yet the statistics, the player's current car and the
        // saves must show nothing of it.
        Assert.True(car.Rules.IsCarAssembled);
        Assert.All(car.View.carParts, part => Assert.True(part.Flags.locked));
        Assert.Equal(0, car.World.Data.statsData.carsAssembled);
        Assert.Equal(ECarID.Clerk, car.World.carSpawner!.CurrentCarID);
        Assert.False(car.World.ds.GetData<PlayerCarsData>()!.cars[ECarID.PipOrder].isAssembled);
    }

    [Fact]
    public void APartWithoutPaintIsAMistakeOfTheOrder()
    {
        using var car = new CustomersCar(ECarID.ClerkOrder);

        // One part wears no paint and one place does not exist. Both are reported in the log and
        // skipped instead of throwing.
        Assert.Empty(car.Prepare("exhaust", "no such place"));
        Assert.Equal(2, car.Log.Count(line => line.Contains("wears paint")));
    }

    /// <summary>In the workshop, beside the car of the player.</summary>
    sealed class CustomersCar : IDisposable
    {
        static readonly Vector3 place = new(20, 0, 0);
        readonly CarInPieces workshop = new(ECarID.Clerk);

        public CustomersCar(ECarID id)
        {
            SceneObject point = workshop.Spawner.Object.AddChild("customer");
            point.Transform.Position = place;
            SceneObject floor = workshop.Spawner.Object.AddChild("floor");
            // The box is one unit thick, so with its center half a unit down its top lies at
            // height zero.
            floor.Transform.Position = place - Vector3.UnitY * 0.5f;
            floor.Layer = Layer.Ground;
            floor.Add(new BoxCollider { Size = new Vector3(12, 1, 12) });
            View = workshop.Await(workshop.Spawner.SpawnOrderCar(id, point.Transform, limitParts: true))!;
        }

        public CarView View { get; }
        public CarAssembler Rules => View.Assembler!;
        public GameWorld World => workshop.World;
        public List<string> Log => workshop.Log;

        public List<PaintCanvas> Prepare(params IEnumerable<string> parts)
        {
            List<PaintCanvas> canvases = [];
            Rules.Surfaces.AddPaintCanvasToAllParts([.. parts.Select(part => new PartPaintConfig { partId = part })], useBaseCarColor: false, Color.White, canvases);
            return canvases;
        }

        /// <summary>Close by the car, with the eyes where a player has them and a tool that he must hold onto it, until it works.</summary>
        public void WalkAndSpray(PaintSurface surface, PaintSurface.Cell cell)
        {
            Vector3 spot = surface.Transform.PointToWorld(cell.center);
            // Three rounds of sixty steps at most. Nothing fails here if the cell stays out of
            // reach; the caller sees it in the count of filled cells.
            for (int step = 0; step < 180 && !cell.isDone; step++)
            {
                (float sin, float cos) = MathF.SinCos(step * MathF.Tau / 60);
                // A whole-number division: the rounds are walked 0, 0.2 and 0.4 farther out.
                float away = step / 60 * 0.2f;
                // Clamping the ellipse makes a path along the sides of the car: step 0 stands at
                // (0, 2.3) in x and z from its middle, step 15 at (1.15, 0).
                Vector3 eyes = place + new Vector3(Math.Clamp(sin * 3, -1.15f - away, 1.15f + away), 1.65f, Math.Clamp(cos * 4, -2.3f - away, 2.3f + away));
                // Four strokes from one stand are as many as a cell needs, if the spot can be
                // reached from there.
                for (int i = 0; i < 4; i++) Rules.Surfaces.ApplyPaintInstrument(eyes, spot - eyes, greenPaint, isColorCorrect: true, PaintSurface.ArmLength);
            }
        }

        public Color? ColorOf(PaintCanvas canvas)
        {
            MeshPainter.Data worn = canvas.Object.Get<MeshPainter>()!.data[0];
            return worn.renderer.Change(worn.slots[0]).Color;
        }

        public void Dispose() => workshop.Dispose();
    }
}

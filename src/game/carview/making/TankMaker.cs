/*
 * Turns the model's "tank" notes into working liquid tanks and lists them by liquid on the car's
 * view. Each tank is joined by the name of its liquid to the mesh that shows the level, to a cap
 * and to a drain plug, any of which may be missing. Make goes first through the notes, then looks
 * up the finished tanks, and only then builds the fuel filler, which needs the fuel tank's pose
 * and cap. Car parts must exist beforehand, because a tank looks up the part that carries it only
 * once.
 */
using System.Runtime.CompilerServices;

namespace Kestrum;

/// <summary>Tanks with their caps, plugs and visible contents.</summary>
static class TankMaker
{
    /// <summary>
    /// Keys are the liquid names written in the model's notes. A tank with another name makes the
    /// lookup throw.
    /// </summary>
    static readonly Dictionary<string, ECarLiquidType> types = new()
    {
        ["fuel"] = ECarLiquidType.Fuel, ["oil"] = ECarLiquidType.Oil, ["antifreeze"] = ECarLiquidType.AntiFreeze, ["washing fluid"] = ECarLiquidType.WashingFluid,
    };

    /// <summary>
    /// Keyed by the box mesh itself, so fluids that share a box share one bottle, which can be
    /// collected once the box is gone.
    /// </summary>
    static readonly ConditionalWeakTable<Mesh, Mesh> round = [];

    const float FunnelLean = 40, Neck = 0.02f;
    const int SidesOfBottle = 32;

    /// <summary>How deep the spout of a nozzle goes into the neck, and where its end is, ahead of the grip and above.</summary>
    const float SpoutInNeck = 0.08f, SpoutAhead = 0.245f, SpoutAbove = 0.03f;

    public static void Make(CarModel car)
    {
        foreach (Extras note in car.OfKind("tank")) MakeTank(car, note);
        car.View.Tanks.tankFuel = Find(ECarLiquidType.Fuel);
        car.View.Tanks.tankOil = Find(ECarLiquidType.Oil);
        car.View.Tanks.tankAntiFreeze = Find(ECarLiquidType.AntiFreeze);
        car.View.Tanks.tankWashing = Find(ECarLiquidType.WashingFluid);

        if (car.View.Tanks.tankFuel is { } fuel) fuel.filler = car.View.Tanks.fuelSlot = MakeFiller(car, fuel);
        car.View.Engine.engineHoistPoint = car.Find("engine hoist")?.Transform;
        // Upright, with its legs below the nose.
        car.View.Engine.engineHoistPoint?.LocalRotation = Angles.ToRotation(new Vector3(0, 180, 0));

        // The first tank of a type wins; a car without one gets null.
        CarLiquidTank? Find(ECarLiquidType type) => car.OfKind("tank").Select(note => note.Object.Get<CarLiquidTank>()).FirstOrDefault(tank => tank?.liquidType == type);
    }

    static void MakeTank(CarModel car, Extras note)
    {
        string liquid = note.Text("liquid");
        MainCarPart? part = note.Object.GetUpwards<MainCarPart>();
        CarLiquidTank tank = note.Object.Add(new CarLiquidTank
        {
            liquidType = types[liquid],
            nameId = $"tank {liquid}",
            type = EntityType.LiquidTank,
            carPart = part,
            reach = types[liquid] == ECarLiquidType.Fuel ? null : note.Object.Add(new SphereCollider { Radius = 0.1f, IsTrigger = true, Enabled = false }),
            canisterPoint = note.Object.AddChild("canister point").Transform,
            visibleFluid = MakeFluid(car.Find(liquid), note.Transform.Position.Y, isRound: types[liquid] == ECarLiquidType.AntiFreeze),
            cap = MakeCap(car.OfKind("cap").FirstOrDefault(cap => cap.Text("liquid") == liquid)),
            drainCap = MakePlug(car.OfKind("drain").FirstOrDefault(plug => plug.Text("liquid") == liquid)),
        });
        // Set afterwards because it is handed the tank itself.
        tank.cameras = PourCameras.Beside(car.Visible.Transform, tank);
    }

    static CarFuelSlot MakeFiller(CarModel car, CarLiquidTank fuel)
    {
        SceneObject at = car.Visible.AddChild("fuel slot");
        at.Transform.SetPose(fuel.Transform.Position, fuel.Transform.Rotation);
        // A funnel leans outward, clear of the car's side.
        SceneObject leaning = at.AddChild("funnel");
        // The side is read from the position within the car, so the pose must be set first. On the
        // positive X side, -40 degrees tips the funnel's top towards positive X.
        leaning.Transform.Rotation = car.Visible.Transform.Rotation * Angles.ToRotation(new Vector3(0, 0, at.Transform.LocalPosition.X > 0 ? -FunnelLean : FunnelLean));
        // And a nozzle points inward.
        float side = at.Transform.LocalPosition.X > 0 ? 1 : -1;
        SceneObject nozzle = at.AddChild("nozzle");
        nozzle.Transform.Rotation = car.Visible.Transform.Rotation * Angles.ToRotation(new Vector3(0, side * -90, 0));
        // Worked back from the spout's end, which should be 0.08 down the neck: the grip is 0.245
        // farther out and 0.03 lower. With car and tank upright, that is 0.11 below the opening.
        nozzle.Transform.Position = at.Transform.Position - SpoutInNeck * fuel.Transform.Up + car.Visible.Transform.Right * (side * SpoutAhead) - car.Visible.Transform.Up * SpoutAbove;
        return at.Add(new CarFuelSlot
        {
            type = EntityType.FuelsSlot,
            nameId = "fuel slot",
            door = car.View.Doors.FuelCap,
            funnelSlotPoint = leaning.Transform,
            slotPoint = nozzle.Transform,
            cap = fuel.cap?.Object,
            outline = at.Add<HighlightEffect>(),
            collider = at.Add(new SphereCollider { Radius = 0.09f, IsTrigger = true }),
        });
    }

    /// <summary>Full, it stands just below the neck.</summary>
    static LiquidVolume? MakeFluid(SceneObject? fluid, float opening, bool isRound)
    {
        if (fluid?.Get<MeshView>() is not { Mesh: { } drawn } view) return null;
        var made = fluid.GetOrAdd<LiquidVolume>();
        // Measured from the fluid's origin: opening at 0.80, origin at 0.50 and mesh top at 0.20
        // give (0.80 - 0.02 - 0.50) / 0.20 = 1.4. The mesh must reach above its origin.
        made.fullScale = (opening - Neck - fluid.Transform.Position.Y) / drawn.Bounds.Max.Y;
        if (isRound) view.Mesh = round.GetValue(drawn, RoundOff);
        return made;
    }

    /// <summary>The models have a box in each tank, and this one is a bottle. Its walls go through the corners of the box.</summary>
    static Mesh RoundOff(Mesh box)
    {
        Vector3 low = box.Bounds.Min, middle = box.Bounds.Center, size = box.Bounds.Size;
        // Half the diagonal of a square on the shorter side: 0.2 by 0.2 gives 0.141, and so does
        // 0.2 by 0.3.
        float radius = MathF.Min(size.X, size.Z) / MathF.Sqrt(2);
        var corners = new List<MeshVertex> { new(middle with { Y = low.Y + size.Y }, Vector3.UnitY) };
        var triangles = new List<int>();
        // One step more than there are sides: the last repeats the first position and closes the
        // wall, but starts no triangles.
        for (int i = 0; i <= SidesOfBottle; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / SidesOfBottle);
            var outward = new Vector3(cos, 0, sin);
            Vector3 foot = (middle + radius * outward) with { Y = low.Y }, rim = foot + size.Y * Vector3.UnitY;
            int at = corners.Count;
            // The rim is there twice, facing up for the lid and outward for the wall, which keeps
            // the edge between them sharp.
            corners.AddRange([new(rim, Vector3.UnitY), new(rim, outward), new(foot, outward)]);
            // Three corners a step, so at + 3 begins the next one. The first side gives 0, 4, 1
            // for the lid and 2, 5, 3 and 3, 5, 6 for the wall; the bottom stays open.
            if (i < SidesOfBottle) triangles.AddRange([0, at + 3, at, at + 1, at + 4, at + 2, at + 2, at + 4, at + 5]);
        }
        return new Mesh([.. corners], [.. triangles], [new MeshPart(0, 0, triangles.Count)], box.Slots);
    }

    /// <summary>
    /// Its sphere starts disabled and is kept in the cap, so that it can be switched on later.
    /// </summary>
    static CanisterCap? MakeCap(Extras? note) => note?.Object.Add(new CanisterCap
    {
        axis = note.Direction("axis"),
        lift = note.Number("lift"),
        outline = note.Object.GetOrAdd<HighlightEffect>(),
        collider = note.Object.Add(new SphereCollider { Radius = 0.05f, IsTrigger = true, Enabled = false }),
    });

    static DrainageCap? MakePlug(Extras? note)
    {
        if (note == null) return null;
        note.Object.Add(new SphereCollider { Radius = 0.04f, IsTrigger = true });
        return note.Object.Add(new DrainageCap { outline = note.Object.GetOrAdd<HighlightEffect>(), nameId = "drain plug", type = EntityType.DrainageCap });
    }
}

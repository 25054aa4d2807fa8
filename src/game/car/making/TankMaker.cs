/*
 * Builds a car's liquid tanks from the notes in its model and hands them to the car's view. Each
 * tank note names a liquid, and that text ties the tank to its cap, its drain plug and its visible
 * fluid. Caps and plugs are optional.
 */
namespace Kestrum;

/// <summary>Tanks with their caps, plugs and visible contents.</summary>
static class TankMaker
{
    static readonly Dictionary<string, ECarLiquidType> types = new()
    {
        ["fuel"] = ECarLiquidType.Fuel, ["oil"] = ECarLiquidType.Oil, ["antifreeze"] = ECarLiquidType.AntiFreeze, ["washing fluid"] = ECarLiquidType.WashingFluid,
    };

    public static void Make(CarModel car)
    {
        // Must come before the lookups below, which read back the tanks added here. A liquid
        // without a tank leaves its field null, and of two tanks with the same liquid the first is
        // taken.
        foreach (Extras note in car.OfKind("tank")) MakeTank(car, note);
        car.View.tankFuel = Find(ECarLiquidType.Fuel);
        car.View.tankOil = Find(ECarLiquidType.Oil);
        car.View.tankAntiFreeze = Find(ECarLiquidType.AntiFreeze);
        car.View.tankWashing = Find(ECarLiquidType.WashingFluid);

        CarLiquidTank? Find(ECarLiquidType type) => car.OfKind("tank").Select(note => note.Object.Get<CarLiquidTank>()).FirstOrDefault(tank => tank?.liquidType == type);
    }

    static void MakeTank(CarModel car, Extras note)
    {
        string liquid = note.Text("liquid");
        MainCarPart? part = note.Object.GetUpwards<MainCarPart>();
        // The liquid's text must be one of the four keys in types; another one throws here and
        // stops the making of the car's tanks.
        note.Object.Add(new CarLiquidTank
        {
            liquidType = types[liquid],
            nameId = $"tank {liquid}",
            type = EntityType.LiquidTank,
            carPart = part,
            canisterPoint = note.Transform,
            visibleFluid = car.Find(liquid)?.GetOrAdd<LiquidVolume>(),
            cap = MakeCap(car.OfKind("cap").FirstOrDefault(cap => cap.Text("liquid") == liquid)),
            drainCap = MakePlug(car.OfKind("drain").FirstOrDefault(plug => plug.Text("liquid") == liquid)),
        });
    }

    /// <summary>
    /// The collider starts disabled, so the cap can't be hit until CanisterCap.TurnOn or
    /// CarLiquidTank.ShowAndReset enables it.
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

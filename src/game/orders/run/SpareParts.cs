namespace Kestrum;

/// <summary>What a customer wants replaced sits on his car, dull and scratched, and a new one of each lies beside it.</summary>
static class SpareParts
{
    static readonly string[] neverWears = ["glass", "lens", "tyre", "tire", "rubber", "mirror", "lamp", "light", "sheet"];

    public static void Bring(CarAssembler car, IEnumerable<string> places, MaterialChange look)
    {
        // Nobody would find the copy of what is not drawn below a shut hood.
        car.CarView!.Covered.UncoverAll();
        foreach (string place in places)
        {
            if (car.GetCurrentPart(place) is not { } worn)
            {
                Clog.LogError($"an order wants '{place}' replaced, which {car.Container.carId} does not have");
                continue;
            }
            car.BrokenFixedPartsMap[worn] = MakeSpare(car, worn);
            worn.Flags.broken = true;
            (worn.NamedAs, car.BrokenFixedPartsMap[worn].NamedAs) = ("order_part_worn", "order_part_new");
            Wear(worn.Object, look);
        }
    }

    /// <summary>Where a new part is on by now, what hung on the old one belongs onto it.</summary>
    /// <param name="tidiesUp">The old one goes where the new one lay, out of everybody's way. Whoever put it down himself finds it there.</param>
    public static void Settle(CarAssembler car, bool tidiesUp)
    {
        foreach ((MainCarPart worn, MainCarPart spare) in car.BrokenFixedPartsMap)
        {
            if (!spare.Flags.IsInstalled) continue;
            // Removing does not disturb the walk through the others.
            car.BrokenFixedPartsMap.Remove(worn);
            foreach (UIDsContainer place in car.Container.allCarParts.Values)
                if (place.current is { } part && part.heldPart.installedParent == worn.Transform)
                    part.heldPart.installedParent = spare.Transform;
            foreach (SceneObject child in worn.Object.Children.ToArray()) child.Get<PlaceFixture>()?.MoveTo(spare.Object);
            if (worn is DoorCarPart door && spare is DoorCarPart next) car.CarView!.Doors.Replace(door, next);
            // A new lamp is switched on where the old one was.
            car.CarView!.Quorv.Lights?.Init(car.CarView.Quorv, active: false);
            if (tidiesUp && !worn.Flags.IsHeld) car.Looks.PlaceAsDetached(worn, kinematic: false);
        }
    }

    static MainCarPart MakeSpare(CarAssembler car, MainCarPart worn)
    {
        SceneObject made = worn.Object.Copy();
        made.Name = $"new {worn.PlaceID}";
        foreach (SceneObject child in made.Children.ToArray())
            if (child.Get<MainCarPart>() != null || child.Get<PlaceFixture>() != null)
                child.DestroyNow();
        // A copied lamp would make the glass of the old one glow.
        List<Quorv_Light> lamps = [];
        made.GetInTree(lamps, includeInactive: true);
        foreach (Quorv_Light lamp in lamps)
        {
            foreach (SceneObject child in lamp.Object.Children.ToArray())
                if (child.Get<Lamp>() != null || child.Get<LensFlare>() != null) child.DestroyNow();
            lamp.DestroyNow();
        }
        MainCarPart spare = made.Get<MainCarPart>()!;
        spare.InitAsCopy(worn);
        if (worn._painter is { } painter) spare._painter?.MatchFactoryColor(painter);
        if (spare is CarPartWithScrews bolted) bolted.PutScrewsAway();
        car.Looks.PlaceAsDetached(spare, kinematic: false);
        return spare;
    }

    /// <summary>What the look leaves open stays as it is.</summary>
    public static void Wear(SceneObject at, MaterialChange look)
    {
        if (at.Get<MeshView>() is { Mesh: { } mesh } view)
            foreach (MeshSlot slot in mesh.Slots)
                if (!Array.Exists(neverWears, name => slot.Name.Contains(name, StringComparison.OrdinalIgnoreCase)))
                {
                    MaterialChange worn = view.Change(slot.Name);
                    (worn.Roughness, worn.ClearCoat, worn.Wear, worn.Dirt) = (look.Roughness ?? worn.Roughness, look.ClearCoat ?? worn.ClearCoat, look.Wear ?? worn.Wear, look.Dirt ?? worn.Dirt);
                }
        foreach (SceneObject child in at.Children)
            if (child.Get<MainCarPart>() == null && child.Get<PlaceFixture>() == null)
                Wear(child, look);
    }
}

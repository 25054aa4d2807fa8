namespace Kestrum;

/// <summary>Where people sit, the key, the fan that turns with the engine, and the room behind the trunk lid.</summary>
static class SeatMaker
{
    // What is kept there lies on the floor of it. For cars whose model does not tell where that is.
    static readonly Vector3 trunkSize = new(1.1f, 0.45f, 0.55f), trunkFromLid = new(0, -0.3f, -0.1f);

    public static void Make(CarModel car)
    {
        car.View.springs = car.View.Object.Add<CarSprings>();
        car.View.Engine.coolingFan = car.Find("cooling fan");
        // The driver's is the first.
        foreach (Extras seat in car.OfKind("seat").OrderBy(seat => !seat.Object.Name.Contains("driver", StringComparison.Ordinal)))
            car.View.Seats.seats.Add(new CarSeat { seat = seat.Transform });
        if (car.Find("ignition key") is { } key)
        {
            key.Add(new CarIgnition { entityUID = "ignition", nameId = "ignition", type = EntityType.IgnitionKey });
            key.Add(new SphereCollider { Radius = 0.05f, IsTrigger = true });
            car.View.Engine.ignition = key;
        }
        if (car.Parts.GetValueOrDefault("trunk") is { } lid) car.View.trunk = MakeTrunk(car, lid);
    }

    static CarTrunk MakeTrunk(CarModel car, MainCarPart lid)
    {
        SceneObject made = car.Visible.AddChild("car trunk");
        SceneObject? told = car.Find("trunk room");
        made.Transform.LocalPosition = told?.Transform.LocalPosition ?? lid.Transform.LocalPosition + trunkFromLid;
        made.Layer = Layer.Trunk;
        Vector3 size = told != null ? Vector3.Abs(told.Get<Extras>()!.Direction("size")) : trunkSize;
        var room = made.Add(new BoxCollider { Size = size, IsTrigger = true });
        // People get in at the other end of the list.
        return made.Add(new CarTrunk { entityUID = "car_trunk", nameId = car.Config.hasOpenBed ? "car_bed" : "car_trunk", type = EntityType.CarTrunk, isOpenBed = car.Config.hasOpenBed, room = room, car = car.View, seats = [.. car.View.Seats.seats.Skip(1)] });
    }
}

/*
 * Gives each door part its closed and open rotation and a point to aim at, then notes the doors
 * that other code asks for by role. It reads the parts list and the parts by place, so both must
 * be filled before.
 */
namespace Kestrum;

/// <summary>Hangs doors, lids and flaps on their hinges.</summary>
static class DoorMaker
{
    public static void Make(CarModel car)
    {
        foreach (DoorCarPart part in car.View.carParts.OfType<DoorCarPart>())
        {
            Extras notes = part.Object.Get<Extras>()!;
            // Taken from the pose in the model, which therefore has to show the door shut.
            Quaternion closed = part.Transform.LocalRotation;
            part.doorType = TypeOf(part.PlaceID);
            // The swing is multiplied on the right, so the hinge axis is read in the closed door's
            // own frame. Notes give degrees: 90 becomes about 1.57 radians.
            part.door = part.Object.Add(new CarDoor
            {
                doorType = part.doorType, car = car.Root, closedAngles = closed,
                openAngles = closed * Quaternion.CreateFromAxisAngle(notes.Axis("hinge"), notes.Number("open") * MathF.PI / 180),
            });
            car.View.Doors.allDoors.Add(part);
            // Its own place is the hinge, where whoever aims meets the fender.
            if (part.Object.Get<MeshView>()?.Mesh is { } mesh)
            {
                part.VisualCenter = part.Object.AddChild("middle").Transform;
                part.VisualCenter.LocalPosition = mesh.Bounds.Center;
            }
        }
        // A place that is missing, or whose part is no door, leaves null here.
        car.View.Doors.DriverDoor = car.Parts.GetValueOrDefault("door fl") as DoorCarPart;
        car.View.Doors.hood = car.Parts.GetValueOrDefault("hood") as DoorCarPart;
        car.View.Doors.TrunkDoor = car.Parts.GetValueOrDefault("trunk") as DoorCarPart;
        Vector3 lid = car.View.Doors.TrunkDoor?.Object.Get<MeshView>()?.Mesh?.Bounds.Size ?? default;
        // True for a lid longer than high, such as 0.9 by 0.4; without a trunk or mesh both are 0
        // and it stays false.
        car.View.Doors.limitTrunkAngleBasedOnMusicSub = lid.Z > lid.Y;
        car.View.Doors.FuelCap = car.Parts.GetValueOrDefault("fuel cap") as DoorCarPart;
    }

    static EDoorType TypeOf(string place) => place switch
    {
        "hood" => EDoorType.Hood,
        "trunk" => EDoorType.Trunk,
        "fuel cap" => EDoorType.FuelCap,
        _ => EDoorType.Door,
    };
}

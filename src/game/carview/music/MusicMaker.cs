/*
 * Fits a car model with its stereo box and marks what bass can move or break. Make finds
 * everything by name and passes over what a model lacks. Doors get a shaking part whose axis comes
 * from their hinge; the places in the two tables get a break-off part with their own threshold and
 * number of beats.
 */
namespace Kestrum;

/// <summary>Gives a car its stereo, and everything that loud bass can shake or break.</summary>
static class MusicMaker
{
    const string Glass = "glass";

    // In degrees: a hood jumps, a door only rattles.
    const float HoodJumps = 5, LidJumps = 4, DoorRattles = 1.3f;

    /// <summary>How much bass the amplifier must add, and how many of the hardest beats each takes. Little things go first.</summary>
    static readonly (string Place, float Gain, int Beats)[] weakParts = [("fuel cap", 0.35f, 14), ("mirror l", 0.6f, 44), ("mirror r", 0.6f, 70), ("grille", 0.9f, 130)];

    static readonly (string Place, float Gain, int Beats)[] weakPanes =
        [("door fl", 0.5f, 24), ("door rr", 0.5f, 40), ("rear window", 0.6f, 56), ("door fr", 0.7f, 80), ("door rl", 0.7f, 100), ("windshield", 0.85f, 150)];

    public static void Make(CarModel car)
    {
        SceneObject box = car.View.visibleRoot.AddChild("stereo");
        // A model without this marker keeps the box where AddChild put it.
        if (car.Find("mus_main_root") is { } trunk) box.Transform.Position = trunk.Transform.Position;
        box.Add<SoundSource>();
        car.View.Stereo.interiorSound = box.Add(new InteriorSound { car = car.View });

        foreach (DoorCarPart door in car.View.Doors.allDoors)
            if (door.doorType != EDoorType.FuelCap)
                car.View.Stereo.shakingParts.Add(door.Object.Add(new ShakingCarPart { axis = OpeningAxis(door.door!), minMax = new Vector2(0, JumpOf(door.doorType)) }));

        foreach ((string place, float gain, int beats) in weakParts)
            if (car.Parts.GetValueOrDefault(place) is { } part)
                car.View.breakOffCarParts.Add(part.Object.Add(new BreakOffCarPart { carPart = part, gainThreshold = gain, maxBeats = beats }));
        // The component sits on the object that has the glass, which may be a child of the part,
        // while carPart still names the part itself.
        foreach ((string place, float gain, int beats) in weakPanes)
            if (car.Parts.GetValueOrDefault(place) is { } part && PaneOf(part.Object) is { } pane)
                car.View.breakOffCarParts.Add(pane.Add(new BreakOffCarPart { carPart = part, glass = pane.Add<GlassShatter>(), gainThreshold = gain, maxBeats = beats }));
    }

    static float JumpOf(EDoorType type) => type switch { EDoorType.Hood => HoodJumps, EDoorType.Trunk => LidJumps, _ => DoorRattles };

    static Vector3 OpeningAxis(CarDoor hinge)
    {
        // This is the turn from closed to open, seen from the closed door. Its X, Y and Z point
        // along the axis, as long as the sine of half the angle: 60 degrees about Y gives (0, 0.5,
        // 0), normalized to (0, 1, 0).
        Quaternion way = Quaternion.Conjugate(hinge.closedAngles) * hinge.openAngles;
        // A quaternion and its negative are the same turn; a W of 0 or more makes the axis fit the
        // shorter way open.
        if (way.W < 0) way = -way;
        var axis = new Vector3(way.X, way.Y, way.Z);
        // A hinge that does not turn has no axis, and normalizing a zero vector would give NaN.
        return axis.Length() < 1e-5f ? Vector3.UnitX : Vector3.Normalize(axis);
    }

    /// <summary>
    /// Looks at the part itself first, then depth first through its children; the first mesh with a
    /// glass slot wins.
    /// </summary>
    static SceneObject? PaneOf(SceneObject part)
    {
        if (part.Get<MeshView>()?.Mesh?.Slots.Any(static slot => slot.Name == Glass) == true) return part;
        foreach (SceneObject child in part.Children)
            if (PaneOf(child) is { } pane)
                return pane;
        return null;
    }
}

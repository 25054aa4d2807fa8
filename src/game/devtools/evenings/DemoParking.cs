/*
 * Searches in widening rings around a place and returns the first spot with ground at a similar
 * height, an open way on foot and space for the car. The cheaper ground checks come before the box
 * test. When no ring has such a spot, a DemoFailure ends the search.
 */
namespace Kestrum;

/// <summary>Finds where a demo's player can leave his car, with room to get out and to open the trunk.</summary>
static class DemoParking
{
    const float Nearest = 8, Farthest = 30, Eyes = 1.3f, Counter = 1.5f, Level = 1.5f, Above = 30;

    static readonly Vector3 room = new(4.5f, 1.2f, 8);
    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);
    static readonly HitFilter anything = new(LayerMask.All, WithTriggers: false);

    static Physics Physics => Stage.Current.Physics;

    public static Vector3 FindBeside(CarView car, Vector3 place)
    {
        // The rings lie at 8, 9.5 and so on up to 29, each tried in 18 directions.
        for (float away = Nearest; away < Farthest; away += 1.5f)
            for (int angle = 0; angle < 360; angle += 20)
            {
                Vector3 side = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, angle, 0)));
                // Half a circle is enough, because a box turned by 180 degrees fills the same
                // space.
                for (int turn = 0; turn < 180; turn += 45)
                    if (FindGround(place + away * side) is { } at && MathF.Abs(at.Y - place.Y) < Level && IsOpen(car, at, place) && IsFree(car, at, Angles.ToRotation(new Vector3(0, turn, 0))))
                        return at;
            }
        throw new DemoFailure($"there is no room for a car near {place:0}");
    }

    internal static Vector3? FindGround(Vector3 place)
    {
        // Starts 30 above the place and reaches 60 down, so ground up to 30 below it is found.
        Vector3 above = place + new Vector3(0.013f, Above, 0.017f); // a ray right down a seam of the ground finds none
        return Physics.Ray(above, -Vector3.UnitY, 2 * Above, ground, out Hit hit) ? hit.Point : null;
    }

    /// <summary>No wall between them, so that one gets there on foot.</summary>
    static bool IsOpen(CarView car, Vector3 at, Vector3 place)
    {
        (Vector3 from, Vector3 way) = (at + Eyes * Vector3.UnitY, (place - at) with { Y = 0 });
        // The ray ends 1.5 short of the place, so that what stands right there is not taken for a
        // wall; nor is the car itself.
        return !Physics.Ray(from, Vector3.Normalize(way), way.Length() - Counter, anything, out Hit hit) || hit.Collider.Object.GetUpwards<CarView>() == car;
    }

    static bool IsFree(CarView car, Vector3 at, Quaternion facing)
    {
        Span<Collider> found = new Collider[16];
        // The box's centre lies 1.2 / 2 + 0.4 = 1 above the ground.
        int count = Physics.OverlapBox(at + (room.Y / 2 + 0.4f) * Vector3.UnitY, room, facing, anything, found);
        for (int i = 0; i < Math.Min(count, found.Length); i++)
            if (found[i].Object.Layer is not (Layer.Ground or Layer.Terrain) && found[i].Object.GetUpwards<CarView>() != car)
                return false;
        return true;
    }
}

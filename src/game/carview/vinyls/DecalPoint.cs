namespace Kestrum;

/// <summary>From where one looks at a vinyl on a car.</summary>
public enum DecalPoint { Left, Rear, Right, Front, TopFront, Top, TopRear }

static class VinylPoints
{
    /// <summary>In meters from the middle: hood and trunk lid begin there.</summary>
    const float Roof = 0.7f;
    const float Flat = 0.7f;

    /// <summary>By where it is and how it faces, seen from the car.</summary>
    public static DecalPoint Of(Vector3 place, Vector3 normal) =>
        normal.Y > Flat ? place.Z > Roof ? DecalPoint.TopFront : place.Z < -Roof ? DecalPoint.TopRear : DecalPoint.Top
        : MathF.Abs(normal.X) >= MathF.Abs(normal.Z) ? normal.X > 0 ? DecalPoint.Right : DecalPoint.Left
        : normal.Z > 0 ? DecalPoint.Front : DecalPoint.Rear;

    /// <summary>In the car: about where the paint of this side has its middle, and how it faces.</summary>
    public static (Vector3 Place, Vector3 Normal) Middle(this DecalPoint point) => point switch
    {
        DecalPoint.Left => (new Vector3(-0.83f, 0.685f, 0.08f), -Vector3.UnitX),
        DecalPoint.Right => (new Vector3(0.83f, 0.685f, 0.08f), Vector3.UnitX),
        DecalPoint.Front => (new Vector3(0, 0.6f, 2), Vector3.UnitZ),
        DecalPoint.Rear => (new Vector3(0, 0.7f, -2), -Vector3.UnitZ),
        DecalPoint.TopFront => (new Vector3(0, 1, 1.4f), Vector3.UnitY),
        DecalPoint.TopRear => (new Vector3(0, 1, -1.7f), Vector3.UnitY),
        _ => (new Vector3(0, 1, -0.45f), Vector3.UnitY),
    };

    /// <summary>Where the upper side of a vinyl lies that is not turned: on the hood, whoever stands before the car can read it.</summary>
    public static Vector3 Up(this DecalPoint point) => point switch
    {
        DecalPoint.TopFront => -Vector3.UnitZ,
        DecalPoint.Top or DecalPoint.TopRear => Vector3.UnitZ,
        _ => Vector3.UnitY,
    };
}

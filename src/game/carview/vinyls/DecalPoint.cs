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

    /// <summary>Where the upper side of a vinyl lies that is not turned: on the hood, whoever stands before the car can read it.</summary>
    public static Vector3 Up(this DecalPoint point) => point switch
    {
        DecalPoint.TopFront => -Vector3.UnitZ,
        DecalPoint.Top or DecalPoint.TopRear => Vector3.UnitZ,
        _ => Vector3.UnitY,
    };
}

using System.Runtime.CompilerServices;

namespace Kestrum;

/// <summary>
/// What a hit does to everything round it, in the space of the car: the sheet metal in front is pushed in as far as the
/// obstacle came, what lies behind gives way less and less, folds on its way, and takes its neighbours along.
/// </summary>
readonly struct Dent
{
    const float Zone = 3, ShortestZone = 0.35f; // behind the hit, as a multiple of its depth, and in metres
    const float Together = 0.16f; // metres: outer and inner sheets, with what is between them
    const float Aside = 0.3f;
    const float Bulge = 0.75f, Crumple = 0.3f, Flattened = 0.5f;
    const float Backbone = 0.5f; // metres above the ground; sheet metal folds away from there

    readonly Bounds touched;
    readonly Vector3 way;
    readonly float depth, zone, aside;

    /// <summary>The obstacle touched the car here, and pushed it that way.</summary>
    public Dent(Bounds touched, Vector3 way, float depth)
    {
        (this.touched, this.way, this.depth) = (touched, way, depth);
        (zone, aside) = (ShortestZone + depth * Zone, Aside + depth);
        Vector3 behind = way * (zone + Together), border = new(MathF.Max(aside, depth * 2));
        Reach = new Bounds(Vector3.Min(touched.Min, touched.Min + behind) - border, Vector3.Max(touched.Max, touched.Max + behind) + border);
    }

    /// <summary>Nothing outside of it is moved.</summary>
    public Bounds Reach { get; }

    /// <summary>Where it folds.</summary>
    public Bounds Middle => new(Vector3.Lerp(touched.Min, Reach.Min, 0.6f), Vector3.Lerp(touched.Max, Reach.Max, 0.6f));

    /// <summary>From 0 to 1, how much of the hit arrives here.</summary>
    public float StrengthAt(Vector3 place)
    {
        Split(place, out float behind, out float beside);
        return StrengthAt(behind, beside);
    }

    float StrengthAt(float behind, float beside)
    {
        float near = MathF.Max(1 - MathF.Max(behind - Together, 0) / zone, 0), middle = MathF.Max(1 - beside / aside, 0);
        return near * near * middle * (2 - middle);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Push(Vector3 place)
    {
        Split(place, out float behind, out float beside);
        float strength = StrengthAt(behind, beside);
        if (strength <= 0) return default;
        // What stuck out, such as a bumper, comes to lie close before all the rest.
        float pushed = depth * strength + MathF.Max(-behind, 0) * Flattened * MathF.Min(strength, 1);

        Vector3 outwards = new(place.X, place.Y - Backbone, 0);
        outwards -= way * Vector3.Dot(outwards, way);
        outwards = outwards.LengthSquared() > 1e-4f ? Vector3.Normalize(outwards) : Vector3.UnitY;
        float fold = MathF.Sin(Math.Clamp(behind / zone, 0, 1) * MathF.PI);
        // The same for all that lies one behind the other, or inner sheets would come out through outer ones.
        Vector3 across = place - way * Vector3.Dot(place, way);
        float crease = Creases(across);
        return way * (pushed - depth * strength * Crumple * (crease + 0.5f))
            + outwards * (depth * strength * Bulge * fold * (0.7f + 0.5f * crease));
    }

    /// <summary>How far behind the touched spot, and how far beside it.</summary>
    void Split(Vector3 place, out float behind, out float beside)
    {
        Vector3 away = place - touched.ClosestPoint(place);
        behind = Vector3.Dot(place - touched.Center, way);
        beside = (away - way * Vector3.Dot(away, way)).Length();
    }

    /// <summary>From -1 to 1: sheet metal bends in sharp lines between even fields.</summary>
    static float Creases(Vector3 place)
    {
        float wide = Fold(place.X * 1.9f + place.Y * 1.1f + place.Z * 1.7f), steep = Fold(place.X * 1.7f - place.Y * 2.9f - place.Z * 1.5f + 0.37f);
        return wide * 0.45f + steep * 0.3f + Fold(place.X * 3.7f + place.Y * 3.1f - place.Z * 4.3f + wide * 0.4f) * 0.25f;
    }

    /// <summary>Up and down between -1 and 1 in straight lines.</summary>
    static float Fold(float along) => 4 * MathF.Abs(along - MathF.Round(along)) - 1;
}

/// <summary>A dent as one part of the car sees it.</summary>
readonly struct DentInPart(Dent dent, Matrix4x4 toCar, Matrix4x4 fromCar) : IBend
{
    /// <summary>Of a stiff thing, which stays in shape and only goes along.</summary>
    public Vector3? Middle { get; init; }

    /// <summary>More than 1 for what must stay behind the sheet metal, less for what stays before it.</summary>
    public float Share { get; init; } = 1;

    public Vector3 Move(Vector3 corner) => corner + Vector3.TransformNormal(dent.Push(Vector3.Transform(Middle ?? corner, toCar)) * Share, fromCar);
}

using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kestrum.Platform;

/// <summary>Who looks at a mesh, in the space of that mesh.</summary>
readonly struct FacetEye
{
    readonly Matrix4x4 toWorld, toPicture;
    readonly Frustum? frustum;
    readonly Foreground? foreground;
    readonly float scale, margin, greatestDepth;

    /// <param name="frustum">Null for who sees the thing as a whole.</param>
    /// <param name="foreground">Null when nothing may hide a part of it.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public FacetEye(MeshView thing, Vector3? eye, bool seesBothSides, Frustum? frustum, Foreground? foreground = null)
    {
        (toWorld, scale, IsMirrored, this.frustum) = (thing.ToWorld, thing.Scale, thing.IsMirrored, frustum);
        if (foreground?.PictureOf(thing) is { } picture) (toPicture, this.foreground, margin, greatestDepth) = (picture, foreground, foreground.MarginOf(thing), foreground.GreatestDepth(thing));
        if (!seesBothSides && eye is { } place && Matrix4x4.Invert(toWorld, out Matrix4x4 toThing)) (Place, SeesOneSide) = (Vector3.Transform(place, toThing), true);
    }

    public Vector3 Place { get; }
    public bool IsMirrored { get; }

    /// <summary>Back sides are not drawn.</summary>
    public bool SeesOneSide { get; }

    /// <summary>A part of the thing may be outside of the picture, or hidden.</summary>
    public bool LooksAtGroups => frustum != null || foreground != null;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Sees(Bounds group) =>
        frustum?.Sees(Vector3.Transform(group.Center, toWorld), group.Size.Length() / 2 * scale) != false && foreground?.HidesInPicture(group, toPicture, margin, greatestDepth) != true;
}

/// <summary>
/// Which way the triangles of a mesh look and where they are, so that those which nobody sees can be left out before any
/// of their corners is calculated. Made when first asked for, in one pass.
/// </summary>
sealed unsafe class MeshFacets
{
    // So many triangles are looked at as one, and compared at once.
    const int Lane = 8;

    // So finely the ways are stored; what looks past the eye by less than that is seen.
    const float Finest = short.MaxValue, Doubt = 2 / Finest;

    readonly Mesh mesh;
    readonly (int First, int Last)[] corners;

    // Which way the triangles look and how far their planes lie from the middle, number by number, so that eight are compared at once.
    readonly short[] x, y, z;
    readonly float[] away;
    readonly Bounds[] groups;

    public MeshFacets(Mesh mesh)
    {
        (this.mesh, Shape) = (mesh, mesh.Shape);
        int count = mesh.Triangles.Length / 3, room = (count + Lane - 1) / Lane * Lane + Lane;
        (x, y, z, away) = (new short[room], new short[room], new short[room], new float[room]);
        groups = new Bounds[(count + Lane - 1) / Lane];
        corners = mesh.OfParts(RangeOf);

        ReadOnlySpan<MeshVertex> vertices = mesh.Vertices;
        ReadOnlySpan<int> triangles = mesh.Triangles;
        for (int i = 0; i < count; i++)
        {
            Vector3 a = vertices[triangles[i * 3]].Position, b = vertices[triangles[i * 3 + 1]].Position, c = vertices[triangles[i * 3 + 2]].Position;
            Vector3 normal = Vector3.Cross(b - a, c - a);
            float size = normal.Length();
            Vector3 way = size > 0 ? Vector3.Round(normal * (Finest / size)) : default;
            // What has no area is never seen.
            (x[i], y[i], z[i], away[i]) = ((short)way.X, (short)way.Y, (short)way.Z, size > 0 ? -Vector3.Dot(way, a) : float.NegativeInfinity);
        }
        for (int i = 0; i < groups.Length; i++)
        {
            ReadOnlySpan<int> group = triangles[(i * Lane * 3)..Math.Min((i + 1) * Lane * 3, triangles.Length)];
            Vector3 from = vertices[group[0]].Position, to = from;
            foreach (int corner in group) (from, to) = (Vector3.Min(from, vertices[corner].Position), Vector3.Max(to, vertices[corner].Position));
            groups[i] = new Bounds(from, to);
        }
    }

    /// <summary>The shape of the mesh they belong to.</summary>
    public int Shape { get; }

    /// <summary>The first corner of a part, or of several that follow each other, and how many there are up to its last.</summary>
    public (int First, int Count) CornersOf(in MeshPart part)
    {
        (int first, int last) = (int.MaxValue, -1);
        for (int i = 0; i < corners.Length; i++)
        {
            MeshPart one = mesh.PartArray[i];
            if (one == part && part.Count > 0) return (corners[i].First, corners[i].Last - corners[i].First + 1);
            if (one.First < part.First + part.Count && one.First + one.Count > part.First) (first, last) = (Math.Min(first, corners[i].First), Math.Max(last, corners[i].Last));
        }
        return last < 0 ? (0, 0) : (first, last - first + 1);
    }

    /// <summary>Writes the corners of all triangles that this eye may see, and tells how many corners these are.</summary>
    /// <param name="shift">Added to the number of each corner.</param>
    /// <param name="kept">With room for all of them and one more number.</param>
    public int Seen(in MeshPart part, in FacetEye eye, int shift, Span<int> kept)
    {
        Vector256<float> leastSeen = Vector256.Create(-Doubt * Finest * ((eye.Place - mesh.Bounds.Center).Length() + mesh.Bounds.Size.Length() / 2));
        Vector256<float> eyeX = Vector256.Create(eye.Place.X), eyeY = Vector256.Create(eye.Place.Y), eyeZ = Vector256.Create(eye.Place.Z);
        Vector128<int> shifts = Vector128.Create(shift), order = eye.IsMirrored ? Vector128.Create(0, 2, 1, 3) : Vector128.Create(0, 1, 2, 3);
        int first = part.First / 3, last = (part.First + part.Count) / 3, whole = mesh.Triangles.Length / 3 - 1;
        fixed (int* begun = kept, triangles = mesh.Triangles)
        fixed (short* x = this.x, y = this.y, z = this.z)
        fixed (float* away = this.away)
        {
            int* to = begun;
            for (int i = first / Lane * Lane; i < last; i += Lane)
            {
                uint seen = uint.MaxValue >> 32 - Lane;
                if (eye.SeesOneSide)
                {
                    Vector256<float> side = Vector256.MultiplyAddEstimate(Eight(x + i), eyeX, Vector256.MultiplyAddEstimate(Eight(y + i), eyeY, Vector256.MultiplyAddEstimate(Eight(z + i), eyeZ, Vector256.Load(away + i))));
                    seen = Vector256.GreaterThan(side, leastSeen).ExtractMostSignificantBits();
                }
                if (i < first) seen &= ~0u << first - i;
                if (last - i < Lane) seen &= (1u << last - i) - 1;
                if (seen == 0 || eye.LooksAtGroups && !eye.Sees(groups[i / Lane])) continue;
                for (; seen != 0; seen &= seen - 1, to += 3)
                {
                    int triangle = i + BitOperations.TrailingZeroCount(seen);
                    int* from = triangles + triangle * 3;
                    // Four at once: the last one is overwritten by the next triangle.
                    Vector128<int> three = triangle < whole ? Vector128.Load(from) : Vector128.Create(from[0], from[1], from[2], 0);
                    Vector128.Store(Vector128.Shuffle(three, order) + shifts, to);
                }
            }
            return (int)(to - begun);
        }
    }

    static Vector256<float> Eight(short* from) => Vector256.ConvertToSingle(Vector256.WidenLower(Vector128.Load(from).ToVector256Unsafe()));

    (int First, int Last) RangeOf(MeshPart part)
    {
        (int first, int last) = (int.MaxValue, -1);
        foreach (int corner in mesh.Triangles.Slice(part.First, part.Count)) (first, last) = (Math.Min(first, corner), Math.Max(last, corner));
        return (first, last);
    }
}

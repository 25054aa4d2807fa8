using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kestrum.Platform;

/// <summary>What corner.glsl does on a card: people follow their joints, and plants the wind.</summary>
sealed unsafe partial class CornerStream
{
    /// <summary>Where it blows; w: seconds.</summary>
    public Vector4 Wind { get; set; }

    /// <summary>Takes corners that have been put already where their joints are.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Bend(ReadOnlySpan<MeshVertex> from, ReadOnlySpan<Pull> pulls, ReadOnlySpan<Matrix4x4> joints, byte* to)
    {
        fixed (MeshVertex* corners = from)
        fixed (Matrix4x4* joint = joints)
        {
            for (int i = 0; i < pulls.Length; i++, to += CornerSize)
            {
                uint shares = pulls[i].Shares, numbers = pulls[i].Joints;
                Vector128<float> x = default, y = default, z = default, place = default;
                for (; shares != 0; shares >>= 8, numbers >>= 8)
                {
                    Vector128<float> share = Vector128.Create((shares & 255) / 255f);
                    float* rows = (float*)(joint + (numbers & 255));
                    x = Vector128.MultiplyAddEstimate(share, Vector128.Load(rows), x);
                    y = Vector128.MultiplyAddEstimate(share, Vector128.Load(rows + 4), y);
                    z = Vector128.MultiplyAddEstimate(share, Vector128.Load(rows + 8), z);
                    place = Vector128.MultiplyAddEstimate(share, Vector128.Load(rows + 12), place);
                }
                Vector3 at = corners[i].Position, way = corners[i].Normal, right = x.AsVector3(), up = y.AsVector3(), ahead = z.AsVector3();
                *(Vector3*)(to + PlaceAt) = right * at.X + up * at.Y + ahead * at.Z + place.AsVector3();
                *(Vector3*)(to + NormalAt) = Vector3.Cross(up, ahead) * way.X + Vector3.Cross(ahead, right) * way.Y + Vector3.Cross(right, up) * way.Z;
            }
        }
    }

    /// <summary>Gusts run over the land; each plant answers with a shiver of its own, the stiff foot less than the top.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Sway(ReadOnlySpan<MeshVertex> from, float sway, float height, byte* to)
    {
        const float Tallest = 16; // metres, as corner.glsl has it
        var wind = new Vector2(Wind.X, Wind.Z);
        foreach (ref readonly MeshVertex corner in from)
        {
            float* place = (float*)(to + PlaceAt);
            float along = place[0] * wind.X + place[2] * wind.Y, bend = corner.Position.Y / height;
            Vector128<float> sines = Sines(Vector128.Create(along * 0.11f - Wind.W * 1.15f, Wind.W * 3.7f + place[0] * 1.7f + place[2] * 2.3f, 0, 0));
            float gust = sines[0] * 0.5f + 0.5f, far = sway * bend * bend * (0.25f + gust * gust + 0.22f * sines[1]);
            place[0] += wind.X * far;
            place[2] += wind.Y * far;
            // The normal on the thing itself has done its work, and there is no other room for this.
            *(uint*)to = (uint)(Math.Clamp(corner.Position.Y / Tallest, 0, 1) * 511);
            to += CornerSize;
        }
    }

    /// <summary>Two arcs for each turn, to a thousandth.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Vector128<float> Sines(Vector128<float> angles)
    {
        Vector128<float> turns = angles * (1 / MathF.Tau), part = turns - Vector128.Round(turns);
        Vector128<float> arc = part * (Vector128.Create(8f) - 16 * Vector128.Abs(part));
        return arc * (Vector128.Create(0.775f) + 0.225f * Vector128.Abs(arc));
    }
}

using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Kestrum.Platform;

/// <summary>
/// The car that one drives sways on its springs by parts of a pixel against the eye, and others pass by. Taken for a part of the world or
/// of the picture, thin things on them such as the letters of their plates would flicker: so they are looked up by their own move.
/// </summary>
sealed unsafe partial class PictureWeaver
{
    // Sum over all colours of both neighbours. Where they have changed more, something else is there now.
    const int ChangedWholly = 300;

    readonly Companion[] companions = [new(), new(), new(), new(), new(), new()];
    uint* inside, own, expected, expectedAbove;

    /// <param name="around">From a pixel and its depth to what lies there, as seen from the eye.</param>
    void Follow(List<(Transform At, Bounds Reach)> all, in ViewPoint now, in Matrix4x4 around)
    {
        for (int i = 0; i < companions.Length; i++)
        {
            Companion one = companions[i];
            if (i >= all.Count)
            {
                (one.At, one.Place) = (null, default);
                continue;
            }
            (Transform at, Bounds reach) = all[i];
            one.Place = default;
            Matrix4x4 place = at.ToWorld;
            // Some frames draw no picture, so only who was asked for the last one knows how it has moved since.
            if (at == one.At && !isStill && !isNew) Follow(one, place, reach, now, around);
            (one.At, one.Before) = (at, place);
        }
    }

    void Follow(Companion one, in Matrix4x4 place, in Bounds reach, in ViewPoint now, in Matrix4x4 around)
    {
        one.Reach = reach;
        Matrix4x4 here = place, before = one.Before;
        here.Translation -= now.Position;
        before.Translation -= view.Position;
        Matrix4x4.Invert(here, out Matrix4x4 toPlace);
        one.FromPixel = around * toPlace;
        one.ToPixelBefore = one.FromPixel * before * view.AroundToClip * ToPixel;
        one.Depths = DepthsOf(reach, here * now.AroundToClip);
        Vector3 middle = Vector3.Transform(reach.Center, place), room = new(reach.Size.Length() / 2);
        if (now.ShareOf(new Bounds(middle - room, middle + room)) is var (from, to))
            one.Place = (Math.Max((int)((from.X + 1) / 2 * columns), 0) / AtOnce * AtOnce, Math.Min((int)((to.X + 1) / 2 * columns) + 1, columns), (int)((from.Y + 1) / 2 * height), (int)((to.Y + 1) / 2 * height) + 1);
    }

    /// <summary>Between which depths a box lies.</summary>
    static (float Farthest, float Nearest) DepthsOf(in Bounds box, in Matrix4x4 toClip)
    {
        (float farthest, float nearest) = (float.MaxValue, 0);
        for (int corner = 0; corner < 8; corner++)
        {
            Vector4 at = Vector4.Transform(new Vector3((corner & 1) == 0 ? box.Min.X : box.Max.X, (corner & 2) == 0 ? box.Min.Y : box.Max.Y, (corner & 4) == 0 ? box.Min.Z : box.Max.Z), toClip);
            // What reaches past the eye can be as near as anything.
            float depth = at.W > 0 ? at.Z / at.W : float.MaxValue;
            (farthest, nearest) = (MathF.Min(farthest, depth), MathF.Max(nearest, depth));
        }
        return (farthest, nearest);
    }

    /// <summary>Notes in which of a row's columns it is.</summary>
    /// <returns>From the first to the last of them, and a stretch in which there is nothing else.</returns>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    ((int From, int To) Some, (int From, int To) All) Find(Companion one, float* depth, float* otherDepth, int first, int y)
    {
        (int From, int To) some = default, all = default, stretch = default;
        if (y < one.Place.Bottom || y >= one.Place.Top) return default;
        Matrix4x4 m = one.FromPixel;
        Vector3 middle = one.Reach.Center, half = one.Reach.Size / 2;
        Vector256<float> x = Vector256.Create(0f, 2, 4, 6, 8, 10, 12, 14) + Vector256.Create((float)(first + 2 * one.Place.Left));
        Vector256<float> farthest = Vector256.Create(one.Depths.Farthest), nearest = Vector256.Create(one.Depths.Nearest);
        for (int i = one.Place.Left; i < one.Place.Right; i += AtOnce, x += Vector256.Create(2f * AtOnce))
        {
            Vector256<float> near = Avx.Max(Vector256.Load(depth + i), Vector256.Load(otherDepth + i));
            Vector256<float> isAsDeep = Vector256.GreaterThanOrEqual(near, farthest) & Vector256.LessThanOrEqual(near, nearest);
            if (isAsDeep.ExtractMostSignificantBits() == 0)
            {
                Vector256<uint>.Zero.Store(inside + i);
                continue;
            }
            Vector256<float> share = Sum(x, m.M14, near, m.M34, Vector256.Create(y * m.M24 + m.M44));
            Vector256<float> aside = Sum(x, m.M11, near, m.M31, Vector256.Create(y * m.M21 + m.M41)) - share * middle.X;
            Vector256<float> up = Sum(x, m.M12, near, m.M32, Vector256.Create(y * m.M22 + m.M42)) - share * middle.Y;
            Vector256<float> ahead = Sum(x, m.M13, near, m.M33, Vector256.Create(y * m.M23 + m.M43)) - share * middle.Z;
            Vector256<float> isThere = Vector256.LessThan(Vector256.Abs(aside), share * half.X) & Vector256.LessThan(Vector256.Abs(up), share * half.Y) & Vector256.LessThan(Vector256.Abs(ahead), share * half.Z);
            isThere.AsUInt32().Store(inside + i);
            uint which = isThere.ExtractMostSignificantBits();
            if (which == 0) continue;
            some = (some.To == 0 ? i : some.From, i + AtOnce);
            if (which != byte.MaxValue) continue;
            stretch = (stretch.To == i ? stretch.From : i, i + AtOnce);
            if (stretch.To - stretch.From > all.To - all.From) all = stretch;
        }
        return (some, all);
    }

    /// <summary>Puts what was found by its own move where it is. Light that has changed on both neighbours has changed between them too.</summary>
    /// <param name="expectedOne">What the first neighbour would be, had only the companion moved.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void SettleCompanion(uint* one, uint* other, uint* expectedOne, uint* expectedOther, int from, int to, uint* into)
    {
        for (int i = from; i < to; i += AtOnce)
        {
            Vector256<byte> left = Vector256.Load(one + i).AsByte(), right = Vector256.Load(other + i).AsByte(), leftBefore = Vector256.Load(expectedOne + i).AsByte(), rightBefore = Vector256.Load(expectedOther + i).AsByte();
            Vector256<byte> brighterLeft = Avx2.SubtractSaturate(left, leftBefore), brighterRight = Avx2.SubtractSaturate(right, rightBefore);
            Vector256<byte> darkerLeft = Avx2.SubtractSaturate(leftBefore, left), darkerRight = Avx2.SubtractSaturate(rightBefore, right);
            Vector256<byte> found = Avx2.AddSaturate(Vector256.Load(own + i).AsByte(), Vector256.Min(brighterLeft, brighterRight));
            found = Avx2.SubtractSaturate(found, Vector256.Min(darkerLeft, darkerRight));
            Vector256<int> change = (Difference(left, leftBefore) + Difference(right, rightBefore)).AsInt32();
            Vector256<byte> settled = Within(found, left, right, Vector256.Max(Vector256.Create(ChangedWholly) - change, Vector256<int>.Zero) >> 1);
            Vector256.ConditionalSelect(Vector256.Load(inside + i), settled.AsUInt32(), Vector256.Load(into + i)).Store(into + i);
        }
    }

    sealed class Companion
    {
        public Transform? At;
        public Bounds Reach;
        public Matrix4x4 Before, FromPixel, ToPixelBefore;
        public (int Left, int Right, int Bottom, int Top) Place;
        public (float Farthest, float Nearest) Depths;
    }
}

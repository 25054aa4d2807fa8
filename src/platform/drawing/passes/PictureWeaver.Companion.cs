using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;

namespace Kestrum.Platform;

/// <summary>
/// The car that one drives sways on its springs by parts of a pixel against the eye. Taken for a part of the world or of the picture,
/// thin things on it such as the letters of its plate would flicker: so it is looked up by its own move.
/// </summary>
sealed unsafe partial class PictureWeaver
{
    // Sum over all colours of both neighbours. Where they have changed more, something else is there now.
    const int ChangedWholly = 300;

    Transform? companion;
    Bounds reach;
    Matrix4x4 companionBefore, toCompanion, companionToBefore;
    (int Left, int Right, int Bottom, int Top) companionPlace;
    uint* inside, own, expected, expectedAbove;

    /// <param name="around">From a pixel and its depth to what lies there, as seen from the eye.</param>
    void Follow((Transform At, Bounds Reach)? companion, in ViewPoint now, in Matrix4x4 around)
    {
        companionPlace = default;
        Matrix4x4 place = companion?.At.ToWorld ?? default;
        // Some frames draw no picture, so only who was asked for the last one knows how it has moved since.
        if (companion is var (at, reach) && at == this.companion && !isStill && !isNew)
        {
            this.reach = reach;
            Matrix4x4 here = place, before = companionBefore;
            here.Translation -= now.Position;
            before.Translation -= view.Position;
            Matrix4x4.Invert(here, out Matrix4x4 toPlace);
            toCompanion = around * toPlace;
            companionToBefore = toCompanion * before * view.AroundToClip * ToPixel;
            Vector3 middle = Vector3.Transform(reach.Center, place), room = new(reach.Size.Length() / 2);
            if (now.ShareOf(new Bounds(middle - room, middle + room)) is var (from, to))
                companionPlace = ((int)((from.X + 1) / 2 * columns) / AtOnce * AtOnce, Math.Min((int)((to.X + 1) / 2 * columns) + 1, columns), (int)((from.Y + 1) / 2 * height), (int)((to.Y + 1) / 2 * height) + 1);
        }
        (this.companion, companionBefore) = (companion?.At, place);
    }

    /// <summary>Notes in which of a row's columns it is.</summary>
    /// <returns>From the first to the last of them, and a stretch in which there is nothing else.</returns>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    ((int From, int To) Some, (int From, int To) All) FindCompanion(float* depth, float* otherDepth, int first, int y)
    {
        (int From, int To) some = default, all = default, stretch = default;
        if (y < companionPlace.Bottom || y >= companionPlace.Top) return default;
        Matrix4x4 m = toCompanion;
        Vector3 middle = reach.Center, half = reach.Size / 2;
        Vector256<float> x = Vector256.Create(0f, 2, 4, 6, 8, 10, 12, 14) + Vector256.Create((float)(first + 2 * companionPlace.Left));
        for (int i = companionPlace.Left; i < companionPlace.Right; i += AtOnce, x += Vector256.Create(2f * AtOnce))
        {
            Vector256<float> near = Vector256.Max(Vector256.Load(depth + i), Vector256.Load(otherDepth + i));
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
}

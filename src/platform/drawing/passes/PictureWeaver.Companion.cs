using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kestrum.Platform;

/// <summary>
/// The car that one drives sways on its springs by parts of a pixel against the eye, and others pass by. Taken for a part of the world or
/// of the picture, thin things on them such as the letters of their plates would flicker: so they are looked up by their own move.
/// </summary>
sealed unsafe partial class PictureWeaver
{
    // So much nearer they count than they are, or what they leave behind would be taken for the road close to them.
    const int Apart = 8;

    // What one carries is nearer than all that may stay.
    const int InHands = 255, NearestSteady = 200;
    const float InReach = 3;

    readonly Companion[] companions = [new(), new(), new(), new(), new(), new()];
    readonly Companion carried = new() { Apart = InHands };

    bool HasMoved(List<(Transform At, Bounds Reach)> all, in ViewPoint now)
    {
        for (int i = 0; i < companions.Length && i < all.Count; i++)
            if (all[i] is var (at, reach) && at == companions[i].At && at.ToWorld != companions[i].Before && now.ShareOf(Around(at.ToWorld, reach)) != null)
                return true;
        return false;
    }

    static Bounds Around(in Matrix4x4 place, in Bounds reach)
    {
        Vector3 middle = Vector3.Transform(reach.Center, place), room = new(reach.Size.Length() / 2);
        return new Bounds(middle - room, middle + room);
    }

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

    /// <summary>What is seen before all else is drawn into that half.</summary>
    static Matrix4x4 FromNearerHalf => new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1 / (1 - FaceState.BeforeAll), 0, 0, 0, -FaceState.BeforeAll / (1 - FaceState.BeforeAll), 1);

    /// <summary>What one carries swings a little behind one's look.</summary>
    void Follow(Transform? held, in ViewPoint now, in Matrix4x4 around)
    {
        carried.Place = default;
        if (held != null && held == carried.At && !isStill && !isNew)
        {
            Follow(carried, held.ToWorld, new Bounds(new Vector3(-InReach), new Vector3(InReach)), now, FromNearerHalf * around);
            carried.Depths = (FaceState.BeforeAll, float.MaxValue);
        }
        (carried.At, carried.Before) = (held, held?.ToWorld ?? default);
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
        (one.Depths, Vector2 from, Vector2 to) = SpanOf(reach, here * now.AroundToClip);
        if (from.X < to.X && from.Y < to.Y)
            one.Place = (Math.Max((int)((from.X + 1) / 2 * columns), 0) / AtOnce * AtOnce, Math.Min((int)((to.X + 1) / 2 * columns) + 1, columns), (int)((from.Y + 1) / 2 * height), (int)((to.Y + 1) / 2 * height) + 1);
    }

    /// <summary>Between which depths a box lies, and in which part of the picture, from -1 to 1.</summary>
    static ((float Farthest, float Nearest) Depths, Vector2 From, Vector2 To) SpanOf(in Bounds box, in Matrix4x4 toClip)
    {
        (float farthest, float nearest, int behind) = (float.MaxValue, 0, 0);
        (Vector2 from, Vector2 to) = (Vector2.One, -Vector2.One);
        for (int corner = 0; corner < 8; corner++)
        {
            Vector4 at = Vector4.Transform(new Vector3((corner & 1) == 0 ? box.Min.X : box.Max.X, (corner & 2) == 0 ? box.Min.Y : box.Max.Y, (corner & 4) == 0 ? box.Min.Z : box.Max.Z), toClip);
            // What reaches past the eye can be as near as anything, and anywhere.
            float depth = at.W > 0 ? at.Z / at.W : float.MaxValue;
            (farthest, nearest) = (MathF.Min(farthest, depth), MathF.Max(nearest, depth));
            if (at.W > 0) (from, to) = (Vector2.Min(from, new Vector2(at.X, at.Y) / at.W), Vector2.Max(to, new Vector2(at.X, at.Y) / at.W));
            else behind++;
        }
        if (behind is > 0 and < 8) (from, to) = (-Vector2.One, Vector2.One);
        return ((farthest, nearest), Vector2.Max(from, -Vector2.One), Vector2.Min(to, Vector2.One));
    }

    sealed partial class Rows
    {
        /// <summary>Where it is in a row, its own move takes the place of the world's.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        void Follow(Companion one, float* depth, int y)
        {
            if (y < one.Place.Bottom || y >= one.Place.Top) return;
            Matrix4x4 m = one.FromPixel;
            Vector3 middle = one.Reach.Center, half = one.Reach.Size / 2;
            Vector256<float> x = Vector256.Create(0f, 2, 4, 6, 8, 10, 12, 14) + Vector256.Create((float)(odd + 2 * one.Place.Left));
            Vector256<float> farthest = Vector256.Create(one.Depths.Farthest), nearestDepth = Vector256.Create(one.Depths.Nearest);
            for (int i = one.Place.Left; i < one.Place.Right; i += AtOnce, x += Vector256.Create(2f * AtOnce))
            {
                Vector256<float> near = Vector256.Load(depth + i);
                Vector256<float> isAsDeep = Vector256.GreaterThanOrEqual(near, farthest) & Vector256.LessThanOrEqual(near, nearestDepth);
                if (isAsDeep.ExtractMostSignificantBits() == 0) continue;
                Vector256<float> share = Sum(x, m.M14, near, m.M34, Vector256.Create(y * m.M24 + m.M44));
                Vector256<float> aside = Sum(x, m.M11, near, m.M31, Vector256.Create(y * m.M21 + m.M41)) - share * middle.X;
                Vector256<float> up = Sum(x, m.M12, near, m.M32, Vector256.Create(y * m.M22 + m.M42)) - share * middle.Y;
                Vector256<float> ahead = Sum(x, m.M13, near, m.M33, Vector256.Create(y * m.M23 + m.M43)) - share * middle.Z;
                Vector256<int> isThere = (Vector256.LessThan(Vector256.Abs(aside), share * half.X) & Vector256.LessThan(Vector256.Abs(up), share * half.Y) & Vector256.LessThan(Vector256.Abs(ahead), share * half.Z)).AsInt32();
                if (isThere == Vector256<int>.Zero) continue;
                Follow(one.ToPixelBefore, depth, y, i, i + AtOnce, one.Apart, ownWays, ownNearest);
                Vector256.ConditionalSelect(isThere, Vector256.Load(ownWays + i), Vector256.Load(ways + i)).Store(ways + i);
                Vector256.ConditionalSelect(isThere, Vector256.Load(ownNearest + i), Vector256.Load(nearest + i)).Store(nearest + i);
            }
        }
    }

    sealed class Companion
    {
        public Transform? At;
        public int Apart = PictureWeaver.Apart;
        public Bounds Reach;
        public Matrix4x4 Before, FromPixel, ToPixelBefore;
        public (int Left, int Right, int Bottom, int Top) Place;
        public (float Farthest, float Nearest) Depths;
    }
}

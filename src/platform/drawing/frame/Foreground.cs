using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Kestrum.Platform;

/// <summary>
/// How far one could see in each block of a picture drawn a moment ago. What lies behind that in all its blocks was
/// hidden, and still is: walls, bodywork and hills save drawing all that they cover.
/// </summary>
sealed class Foreground
{
    public const int Columns = 320, Rows = 180;

    // Blocks are looked at so many at a time, which may reach past the last one.
    const int AtOnce = 8;

    // A flat thing is where it was drawn, but for the rounding.
    const float Rounding = 1.002f;

    // In blocks round a thing: so much may come out from behind an edge in one frame. An eye that rests sees nothing new.
    const float LeastMargin = 0.5f, MostMargin = 1.9f, MarginAMetre = 12;

    // After a jump everything looks different. In metres, and in frames.
    const float FarthestStep = 3;

    // A film cuts to a place near by as well, and looks another way there. In metres, and the cosine of 10 degrees: nobody goes and turns so far in one frame.
    const float LongStep = 0.6f, SameWay = 0.985f;
    const int OldestPicture = 3;

    // In metres. What moves so near goes along with the eye, as one's own car does, and hides the same of itself.
    const float OwnCar = 9;

    // In metres. Nearer than that, a car that passes uncovers more in one frame than the margin holds.
    const float PassingCars = 25;

    // As a share of the depth, in one frame: so much nearer may come what one drives towards.
    const float MuchFarther = 0.85f;

    readonly float[][] before = [new float[Columns * Rows + AtOnce], new float[Columns * Rows + AtOnce]];
    int turn;
    ViewPoint view;
    Vector3 eye;
    long frame = long.MinValue, now;
    bool isOfLastPicture;
    float margin = MostMargin;

    /// <summary>Row by row from below; 1 is near, 0 far.</summary>
    public float[] Depths { get; } = new float[Columns * Rows + AtOnce];

    /// <summary>The same for who knows how <see cref="Drawing.Companions"/> move: what these have hidden is no riddle to him.</summary>
    public float[] Followed { get; } = new float[Columns * Rows + AtOnce];

    /// <summary>Of the picture that it tells of.</summary>
    public long Frame => frame;

    /// <summary>The depths are now those of this view.</summary>
    public void Renew(in ViewPoint view, long frame) => (this.view, this.frame) = (view, frame);

    /// <summary>Null when it tells nothing about a picture from here.</summary>
    public Foreground? SeenFrom(in ViewPoint from, long now, long lastPicture)
    {
        float step = Vector3.Distance(from.Position, view.Position);
        (this.now, eye, isOfLastPicture, margin) = (now, from.Position, frame == lastPicture, MarginFor(step));
        bool isCut = step > (Vector3.Dot(from.Forward, view.Forward) > SameWay ? FarthestStep : LongStep);
        return now - frame is > 0 and <= OldestPicture && !isCut ? this : null;
    }

    /// <summary>What these hid where they were may be seen by now: somebody who passes by uncovers more in one frame than any margin holds.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Uncover(List<MeshView> moved, List<(long Frame, Matrix4x4 ToWorld, Bounds Box)> gone, List<(Transform At, Bounds Reach)> companions)
    {
        RememberGaps();
        // In metres, and in blocks a frame: a car that sways on its springs is not worth opening all that it covers.
        const float NearPeople = 5, Noticeable = 1, Sways = 6;
        Matrix4x4 m = view.AroundToClip;
        float blocksAhead = new Vector3(m.M11, m.M21, m.M31).Length() * Columns / 2; // so many lie in a metre, a metre ahead
        foreach (MeshView thing in moved)
        {
            float distance = Vector3.Distance(thing.Center, eye);
            if (thing.Mesh == null || thing.IsOwn || thing.IsBeforeAll || distance - thing.Radius > PassingCars) continue;
            bool isFollowed = IsAmong(companions, thing.Center);
            if (thing.Bends)
            {
                if (distance < NearPeople) UncoverBody(thing, blocksAhead, isFollowed);
                continue;
            }
            float step = Vector3.Distance(thing.Center, Vector3.Transform(thing.Mesh.Bounds.Center, thing.ToWorldBefore)) * blocksAhead / MathF.Max(distance, thing.Radius);
            if (step < Noticeable || GoesAlong(thing, distance)) continue;
            if (step < Sways)
            {
                margin = MathF.Max(margin, step + LeastMargin);
                if (!isFollowed) Open(Followed, thing.Mesh.Bounds, thing.ToWorldBefore);
                continue;
            }
            Matrix4x4 place = thing.ToWorldBefore;
            for (long since = frame; since < now; since++, place.Translation -= thing.ToWorld.Translation - thing.ToWorldBefore.Translation)
            {
                Open(Depths, thing.Mesh.Bounds, place);
                if (!isFollowed) Open(Followed, thing.Mesh.Bounds, place);
            }
        }
        for (int i = gone.Count - 1; i >= 0; i--)
        {
            if (gone[i].Frame > frame)
            {
                Open(Depths, gone[i].Box, gone[i].ToWorld);
                Open(Followed, gone[i].Box, gone[i].ToWorld);
            }
            if (gone[i].Frame > now - OldestPicture) continue;
            gone[i] = gone[^1];
            gone.RemoveAt(gone.Count - 1);
        }
    }

    /// <summary>What moves has to be looked for where it was. The box is in the space of the thing: all of it, or a part.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Hides(MeshView thing, Bounds box) => PictureOf(thing) is { } toClip && HidesInPicture(box, toClip, MarginOf(thing));

    /// <summary>The box is in the space of the thing.</summary>
    public bool Hides(Bounds box, Matrix4x4 toWorld) => HidesInPicture(box, ToPicture(toWorld), margin);

    /// <summary>From the space of a thing into that picture, for who asks about many parts of it; null when it tells nothing about the thing.</summary>
    public Matrix4x4? PictureOf(MeshView thing) =>
        thing.MovedIn != now ? ToPicture(thing.ToWorld) : isOfLastPicture && !thing.Bends ? ToPicture(thing.ToWorldBefore) : null;

    /// <summary>For parts of what rests: the ground must never have a hole.</summary>
    public float GreatestDepth(MeshView thing) =>
        thing.MovedIn != now && Vector4.Transform(view.Forward * PassingCars, view.AroundToClip) is var at ? at.Z / at.W : 1;

    /// <summary>In blocks round it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float MarginOf(MeshView thing)
    {
        if (thing.MovedIn != now || Vector3.Distance(thing.Center, eye) > OwnCar) return margin;
        if (!Matrix4x4.Invert(thing.ToWorld, out Matrix4x4 toThing) || !Matrix4x4.Invert(thing.ToWorldBefore, out Matrix4x4 toThingBefore)) return margin;
        // In a bend the eye comes round the car, which uncovers its side.
        return MarginFor(Vector3.Distance(Vector3.Transform(eye, toThing), Vector3.Transform(view.Position, toThingBefore)) * thing.Scale);
    }

    /// <param name="greatestDepth">What is nearer than this counts as seen.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // asked thousands of times a frame, also in the first ones
    public bool HidesInPicture(Bounds box, in Matrix4x4 toClip, float margin, float greatestDepth = 1)
    {
        // All eight corners at once, number by number.
        Vector3 size = box.Size;
        Vector256<float> right = Vector256.Create(0f, 1, 0, 1, 0, 1, 0, 1) * size.X, up = Vector256.Create(0f, 0, 1, 1, 0, 0, 1, 1) * size.Y, ahead = Vector256.Create(0f, 0, 0, 0, 1, 1, 1, 1) * size.Z;
        Vector4 first = Vector4.Transform(box.Min, toClip);
        Vector256<float> z = right * toClip.M13 + up * toClip.M23 + ahead * toClip.M33 + Vector256.Create(first.Z);
        Vector256<float> w = right * toClip.M14 + up * toClip.M24 + ahead * toClip.M34 + Vector256.Create(first.W);
        if (Vector256.GreaterThanOrEqualAny(z, w)) return false; // it reaches to the eye
        Vector256<float> share = Vector256<float>.One / w;
        float nearest = MathF.Max(Greatest(z * share), 0);
        if (nearest > greatestDepth) return false;
        Vector256<float> x = (right * toClip.M11 + up * toClip.M21 + ahead * toClip.M31 + Vector256.Create(first.X)) * share;
        Vector256<float> y = (right * toClip.M12 + up * toClip.M22 + ahead * toClip.M32 + Vector256.Create(first.Y)) * share;
        if (!ViewPoint.HasFullDepth) nearest = nearest * 0.5f + 0.5f;
        return IsBehind(nearest * Rounding, new Vector2(-Greatest(-x), -Greatest(-y)), new Vector2(Greatest(x), Greatest(y)), margin);
    }

    /// <summary>Of a car that the eye drives in or behind, most stays where it is in the picture. So do its wheels, which only turn there.</summary>
    bool GoesAlong(MeshView thing, float distance)
    {
        if (distance > OwnCar) return false;
        Vector3 ofEye = eye - view.Position, ofThing = thing.Center - Vector3.Transform(thing.Mesh!.Bounds.Center, thing.ToWorldBefore);
        if (Vector3.Distance(ofThing, ofEye) * 2 < ofEye.Length()) return true;
        if (!Matrix4x4.Invert(thing.ToWorld, out Matrix4x4 toThing) || !Matrix4x4.Invert(thing.ToWorldBefore, out Matrix4x4 toThingBefore)) return false;
        float step = Vector3.Distance(Vector3.Transform(eye, toThing), Vector3.Transform(view.Position, toThingBefore)) * thing.Scale;
        return step * 2 < ofEye.Length();
    }

    /// <summary>
    /// A frame draws only a quarter of all pixels, and what one sees through a gap that is no wider than one of them would never be drawn
    /// again once it was missed. So what was much farther in one of the pictures before still counts.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void RememberGaps()
    {
        (float[] last, float[] earlier) = (before[turn], before[1 - turn]);
        turn = 1 - turn;
        for (int i = 0; i < Columns * Rows; i += AtOnce)
        {
            Vector256<float> now = Vector256.LoadUnsafe(ref Depths[i]), one = Vector256.LoadUnsafe(ref last[i]), other = Vector256.LoadUnsafe(ref earlier[i]);
            now.StoreUnsafe(ref earlier[i]);
            Vector256<float> open = Vector256.ConditionalSelect(Vector256.LessThan(one, now * MuchFarther), one, now);
            Vector256.ConditionalSelect(Vector256.LessThan(other, now * (MuchFarther * MuchFarther)), Vector256.MinNative(open, other), open).StoreUnsafe(ref Followed[i]);
        }
    }

    static bool IsAmong(List<(Transform At, Bounds Reach)> companions, Vector3 place)
    {
        foreach ((Transform at, Bounds reach) in companions)
            if (Vector3.Distance(at.Position, place) < reach.Size.Length() / 2) return true;
        return false;
    }

    /// <summary>Round each joint, since a box round all of somebody near would open the whole picture.</summary>
    void UncoverBody(MeshView body, float blocksAhead, bool isFollowed)
    {
        const float Reach = 0.2f;
        IReadOnlyList<Transform> joints = body.Joints;
        for (int i = 0; i < joints.Count; i++)
        {
            Vector4 at = Vector4.Transform(joints[i].Position - view.Position, view.AroundToClip);
            if (at.W < Reach) continue;
            Vector2 place = new Vector2(at.X, at.Y) / at.W;
            Open(Depths, place, place, Reach * blocksAhead / at.W);
            if (!isFollowed) Open(Followed, place, place, Reach * blocksAhead / at.W);
        }
    }

    void Open(float[] depths, Bounds box, Matrix4x4 toWorld)
    {
        Matrix4x4 toClip = ToPicture(toWorld);
        Vector2 from = new(float.MaxValue), to = new(float.MinValue);
        for (int corner = 0; corner < 8; corner++)
        {
            var place = new Vector3((corner & 1) == 0 ? box.Min.X : box.Max.X, (corner & 2) == 0 ? box.Min.Y : box.Max.Y, (corner & 4) == 0 ? box.Min.Z : box.Max.Z);
            Vector4 at = Vector4.Transform(place, toClip);
            // What reaches past the eye can be anywhere, except where all of it lies behind.
            Vector2 seen = new Vector2(at.X, at.Y) / MathF.Max(at.W, 0.01f);
            (from, to) = (Vector2.Min(from, seen), Vector2.Max(to, seen));
        }
        Open(depths, from, to, 0);
    }

    static void Open(float[] depths, Vector2 from, Vector2 to, float blocksRound)
    {
        var blocks = new Vector2(Columns, Rows);
        from = Vector2.Clamp((from + Vector2.One) / 2 * blocks - new Vector2(blocksRound), Vector2.Zero, blocks);
        to = Vector2.Clamp((to + Vector2.One) / 2 * blocks + new Vector2(blocksRound + 1), Vector2.Zero, blocks);
        for (int row = (int)from.Y; row < (int)to.Y; row++) depths.AsSpan(row * Columns + (int)from.X, (int)to.X - (int)from.X).Clear();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float Greatest(Vector256<float> of)
    {
        Vector128<float> four = Vector128.MaxNative(of.GetLower(), of.GetUpper()), two = Vector128.MaxNative(four, Vector128.Shuffle(four, Vector128.Create(2, 3, 0, 1)));
        return Vector128.MaxNative(two, Vector128.Shuffle(two, Vector128.Create(1, 0, 3, 2))).ToScalar();
    }

    static float MarginFor(float step) => MathF.Min(LeastMargin + step * MarginAMetre, MostMargin);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    Matrix4x4 ToPicture(Matrix4x4 toWorld)
    {
        toWorld.Translation -= view.Position;
        return toWorld * view.AroundToClip;
    }

    /// <summary>What reaches past the edge of the picture may be seen there by now.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    bool IsBehind(float depth, Vector2 from, Vector2 to, float margin)
    {
        var blocks = new Vector2(Columns, Rows);
        (from, to) = ((from + Vector2.One) / 2 * blocks - new Vector2(margin), (to + Vector2.One) / 2 * blocks + new Vector2(margin));
        if (from.X < 0 || from.Y < 0 || to.X >= Columns || to.Y >= Rows) return false;
        int left = (int)from.X, count = (int)to.X - left + 1;
        Vector256<float> limit = Vector256.Create(depth);
        // Most of what is seen shows its head, while something hides its feet.
        for (int row = (int)to.Y; row >= (int)from.Y; row--)
        {
            ref float here = ref Depths[row * Columns + left];
            for (int i = 0; i < count; i += AtOnce)
            {
                uint open = Vector256.LessThanOrEqual(Vector256.LoadUnsafe(ref here, (nuint)i), limit).ExtractMostSignificantBits();
                if (count - i < AtOnce) open &= (1u << count - i) - 1;
                if (open != 0) return false;
            }
        }
        return true;
    }
}

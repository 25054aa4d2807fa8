using System.Numerics;

namespace Kestrum.Platform;

/// <summary>The sun's view of all that lies within some distance of the camera, and the part of the picture that holds it.</summary>
sealed class ShadowLevel(float reach, float left, float bottom, float share)
{
    // Where more places are stale at once, some are drawn together.
    const int MostPlaces = 8;

    // Walls and ground lie in nearly every place, and are drawn for each: to draw two of them takes as long as one that is larger by a fifth of all.
    const float AnotherPlace = 0.8f;

    // Of a far level, until all of it is drawn again.
    const int MostMoves = 3;

    static readonly (Vector2 From, Vector2 To) nowhere = (Vector2.One, -Vector2.One);

    readonly List<(Vector2 From, Vector2 To)> stale = [(-Vector2.One, Vector2.One)];
    readonly List<(Vector3 Center, float Radius)> gone = [];
    (Vector2 From, Vector2 To) moving = nowhere, moved = nowhere;
    long goneSince;
    int moves;

    /// <summary>How far it reaches, compared with the nearest one.</summary>
    public float Reach => reach;

    /// <summary>How far the nearest one reaches once all of them are like this one, in metres.</summary>
    public float Range { get; set; }
    public ViewPoint View { get; private set; }

    /// <summary>Where what rests in it must be drawn again, from -1 to 1.</summary>
    public IReadOnlyList<(Vector2 From, Vector2 To)> Stale => stale;

    /// <summary>So many pixels to the right and up, in the old picture, lies what is now at its lower left corner: the rest is still good.</summary>
    public (int Right, int Up) Shift { get; private set; }

    /// <summary>What rests in it and is still to be drawn.</summary>
    public List<MeshView> Late { get; } = [];

    /// <summary>Where all that moves was when it was drawn last.</summary>
    public int Places { get; set; }

    /// <summary>What moves hides the sun there now, or did when it was drawn last; everywhere else the finished picture is still right.</summary>
    public (Vector2 From, Vector2 To) Changed => (Vector2.Min(moving.From, moved.From), Vector2.Max(moving.To, moved.To));

    public Matrix4x4 ToMap => View.ToClip * (ViewPoint.HasFullDepth
        ? new Matrix4x4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 1, 0, 0.5f, 0.5f, 0, 1)
        : new Matrix4x4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f, 1));

    /// <summary>Pixels from the lower left corner, for a picture as high as the size of the nearest level.</summary>
    public TargetPart PartOf(int size) => new((int)(left * size), (int)(bottom * size), (int)(share * size), (int)(share * size));

    /// <summary>In metres.</summary>
    public float PixelOf(int size) => 2 / (Scale * size * share);

    public TargetPart PartOf(int size, (Vector2 From, Vector2 To) place)
    {
        TargetPart all = PartOf(size);
        float half = all.Width / 2f;
        Vector2 from = (place.From + Vector2.One) * half, room = (place.To - place.From) * half;
        return new(all.Left + (int)MathF.Round(from.X), all.Bottom + (int)MathF.Round(from.Y), (int)MathF.Round(room.X), (int)MathF.Round(room.Y));
    }

    /// <summary>Goes along with the camera in large steps: between them all shadows stay as they are.</summary>
    /// <param name="canWait">A step may as well come a frame later.</param>
    /// <returns>Whether all of it must be drawn again.</returns>
    public bool Follow(SunLight sun, Vector3 around, int size, bool canWait)
    {
        Transform at = sun.Transform;
        float range = Range * reach, texel = 2 * range / (size * share), step = MathF.Max(MathF.Round(size * share / 8), 1) * texel;
        // Towards the sun it hardly moves, since all distances would be others then.
        float rows = RowsFor(at);
        Vector3 center = at.Right * Snap(at.Right, step) + at.Up * Snap(at.Up, step) + at.Forward * Snap(at.Forward, range);
        ViewPoint view = ViewPoint.Along(center, at.Right, (at.Up + at.Right * Slant(at)) * rows, at.Forward, ViewPoint.Parallel(range, MathF.Max(range * 2, Range * 3) + range / 2));
        if (view == View || canWait && view.AroundToClip == View.AroundToClip && Vector3.Distance(center, View.Position) < step * 2) return false;
        ViewPoint before = View;
        View = view;
        if (!MoveAlong(before, (int)(size * share))) Spoil();
        return true;

        float Snap(Vector3 axis, float step) => MathF.Round(Vector3.Dot(around, axis) / step) * step;
    }

    /// <summary>Keeps what still shows; only the strips that are new must be drawn. False when nothing can be kept.</summary>
    bool MoveAlong(in ViewPoint before, int size)
    {
        // Farther away, things change with the distance, and would no longer fit their old shadows.
        if (stale.Count > 0 || before.AroundToClip != View.AroundToClip || reach > 1 && moves == MostMoves) return false;
        Vector3 moved = Vector3.Transform(View.Position, before.ToClip) - Vector3.Transform(before.Position, before.ToClip);
        (int right, int up) = ((int)MathF.Round(moved.X * size / 2), (int)MathF.Round(moved.Y * size / 2));
        if (MathF.Abs(moved.Z) > 1e-5f || Math.Max(Math.Abs(right), Math.Abs(up)) > size / 2) return false;
        Shift = (right, up);
        moves++;
        (float x, float y) = (2f * right / size, 2f * up / size);
        (float left, float end) = (MathF.Max(-1 - x, -1), MathF.Min(1 - x, 1));
        if (right != 0) stale.Add(right > 0 ? (new Vector2(end, -1), Vector2.One) : (-Vector2.One, new Vector2(left, 1)));
        if (up != 0) stale.Add(up > 0 ? (new Vector2(left, 1 - y), new Vector2(end, 1)) : (new Vector2(left, -1), new Vector2(end, -1 - y)));
        return true;
    }

    /// <summary>
    /// How much finer it is upwards than to the sides. A low sun sees the ground as a narrow strip, and throws each pixel of it far:
    /// edges of shadows would be saws.
    /// </summary>
    static float RowsFor(Transform sun)
    {
        // As a share of its reach, for all that stands on the ground. Halves, since levels move by whole pixels, slanted or not.
        const float Heights = 0.19f;
        return Math.Clamp(MathF.Floor(2 / (MathF.Abs(sun.Forward.Y) + Heights)) / 2, 1, 2);
    }

    /// <summary>
    /// Walls run along the axes of most places. Slanted so that beams along one of them lie in a single row of pixels, their shadows
    /// have no steps.
    /// </summary>
    static float Slant(Transform sun)
    {
        // Shadows would begin to crawl if levels moved by parts of a pixel.
        const float Most = 0.5f, Fineness = 32;
        float east = -sun.Up.X / sun.Right.X, north = -sun.Up.Z / sun.Right.Z, slant = MathF.Abs(east) < MathF.Abs(north) ? east : north;
        return MathF.Abs(slant) <= Most ? MathF.Round(slant * Fineness) / Fineness : 0;
    }

    public void Spoil()
    {
        stale.Clear();
        stale.Add((-Vector2.One, Vector2.One));
        gone.Clear();
        (Shift, moves) = (default, 0);
    }

    /// <summary>Something is gone whose shadow may stay there for a while.</summary>
    public void Leave(Vector3 center, float radius, long frame)
    {
        if (gone.Count == 0) goneSince = frame;
        gone.Add((center, radius));
    }

    /// <summary>Once that has stayed for so many frames.</summary>
    public void SpoilGone(long frame, int patience)
    {
        if (gone.Count == 0 || frame < goneSince + patience) return;
        foreach ((Vector3 center, float radius) in gone) Spoil(center, radius);
        gone.Clear();
    }

    public void Spoil(Vector3 center, float radius)
    {
        (Vector2 from, Vector2 to) = Around(center, radius);
        if (from.X >= to.X || from.Y >= to.Y) return;
        for (int i = 0; i < stale.Count; i++)
        {
            (Vector2 From, Vector2 To) both = (Vector2.Min(from, stale[i].From), Vector2.Max(to, stale[i].To));
            if (AreaOf(both) > AreaOf((from, to)) + AreaOf(stale[i]) + AnotherPlace && (stale.Count < MostPlaces || i < stale.Count - 1)) continue;
            stale[i] = both;
            return;
        }
        stale.Add((from, to));

        static float AreaOf((Vector2 From, Vector2 To) place) => (place.To.X - place.From.X) * (place.To.Y - place.From.Y);
    }

    public void BeginMoves() => moving = nowhere;

    public void NoteMove(Vector3 center, float radius)
    {
        (Vector2 from, Vector2 to) = Around(center, radius);
        moving = (Vector2.Min(moving.From, from), Vector2.Max(moving.To, to));
    }

    public void EndMoves() => moved = moving;

    /// <summary>As far as it lies in this level, up to the next edges between two pixels.</summary>
    (Vector2 From, Vector2 To) Around(Vector3 center, float radius)
    {
        const float Grid = 64;
        Vector2 at = Vector3.Transform(center, View.ToClip).AsVector2(), room = Sides * radius;
        return (Vector2.Max(Floor((at - room) * Grid) / Grid, -Vector2.One), Vector2.Min(-Floor((at + room) * -Grid) / Grid, Vector2.One));

        static Vector2 Floor(Vector2 of) => new(MathF.Floor(of.X), MathF.Floor(of.Y));
    }

    public void Renew()
    {
        stale.Clear();
        Shift = default;
    }

    /// <summary>Also of its shadow, which lies behind it.</summary>
    public bool ShowsWhole(Vector3 center, float radius)
    {
        const float Edge = 0.96f;
        Vector3 at = Vector3.Transform(center, View.ToClip);
        Vector2 farthest = Vector2.Abs(at.AsVector2()) + Sides * radius;
        return MathF.Max(farthest.X, farthest.Y) < Edge;
    }

    /// <summary>From places in the nearest level to those in this one: a scale for the sides, one for the depth, and what is added.</summary>
    public (Vector2 Scale, Vector3 Offset) From(ShadowLevel nearest)
    {
        Matrix4x4 here = ToMap, there = nearest.ToMap;
        Vector3 origin = nearest.View.Position, ahead = origin + nearest.View.Forward;
        Vector3 a = Vector3.Transform(origin, there), b = Vector3.Transform(origin, here);
        float depth = (Vector3.Transform(ahead, here).Z - b.Z) / (Vector3.Transform(ahead, there).Z - a.Z);
        float side = nearest.Range / Range / reach;
        return (new Vector2(side, depth), b - a * new Vector3(side, side, depth));
    }

    float Scale => Sides.X;
    Vector2 Sides => new(new Vector3(View.ToClip.M11, View.ToClip.M21, View.ToClip.M31).Length(), new Vector3(View.ToClip.M12, View.ToClip.M22, View.ToClip.M32).Length());
}

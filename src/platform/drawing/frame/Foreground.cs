using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// How far one could see in each block of a picture drawn a moment ago. What lies behind that in all its blocks was
/// hidden, and still is: walls, bodywork and hills save drawing all that they cover.
/// </summary>
sealed class Foreground
{
    public const int Columns = 320, Rows = 180;

    // A flat thing is where it was drawn, but for the rounding.
    const float Rounding = 1.002f;

    // In blocks round a thing: so much may come out from behind an edge in one frame. An eye that rests sees nothing new.
    const float LeastMargin = 0.5f, MostMargin = 1.9f, MarginAMetre = 12;

    // After a jump everything looks different. In metres, and in frames.
    const float FarthestStep = 3;
    const int OldestPicture = 3;

    // In metres. What moves so near goes along with the eye, as one's own car does, and hides the same of itself.
    const float OwnCar = 9;

    // In metres. Nearer than that, a car that passes uncovers more in one frame than the margin holds.
    const float PassingCars = 25;

    ViewPoint view;
    Vector3 eye;
    long frame = long.MinValue, now;
    bool isOfLastPicture;
    float margin = MostMargin;

    /// <summary>Row by row from below; 1 is near, 0 far.</summary>
    public float[] Depths { get; } = new float[Columns * Rows];

    /// <summary>The depths are now those of this view.</summary>
    public void Renew(in ViewPoint view, long frame) => (this.view, this.frame) = (view, frame);

    /// <summary>Null when it tells nothing about a picture from here.</summary>
    public Foreground? SeenFrom(Vector3 place, long now, long lastPicture)
    {
        float step = Vector3.Distance(place, view.Position);
        (this.now, eye, isOfLastPicture, margin) = (now, place, frame == lastPicture, MarginFor(step));
        return now - frame is > 0 and <= OldestPicture && step < FarthestStep ? this : null;
    }

    /// <summary>What moves has to be looked for where it was. The box is in the space of the thing: all of it, or a part.</summary>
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
    public float MarginOf(MeshView thing)
    {
        if (thing.MovedIn != now || Vector3.Distance(thing.Center, eye) > OwnCar) return margin;
        if (!Matrix4x4.Invert(thing.ToWorld, out Matrix4x4 toThing) || !Matrix4x4.Invert(thing.ToWorldBefore, out Matrix4x4 toThingBefore)) return margin;
        // In a bend the eye comes round the car, which uncovers its side.
        return MarginFor(Vector3.Distance(Vector3.Transform(eye, toThing), Vector3.Transform(view.Position, toThingBefore)) * thing.Scale);
    }

    /// <param name="greatestDepth">What is nearer than this counts as seen.</param>
    public bool HidesInPicture(Bounds box, in Matrix4x4 toClip, float margin, float greatestDepth = 1)
    {
        Vector3 size = box.Size;
        Vector4 first = Vector4.Transform(box.Min, toClip);
        Vector4 right = toClip.X * size.X, up = toClip.Y * size.Y, ahead = toClip.Z * size.Z;

        Vector2 from = new(float.MaxValue), to = new(float.MinValue);
        float nearest = 0;
        for (int corner = 0; corner < 8; corner++)
        {
            Vector4 at = first;
            if ((corner & 1) != 0) at += right;
            if ((corner & 2) != 0) at += up;
            if ((corner & 4) != 0) at += ahead;
            if (at.Z >= at.W) return false; // it reaches to the eye
            at /= at.W;
            (from, to) = (Vector2.Min(from, at.AsVector2()), Vector2.Max(to, at.AsVector2()));
            nearest = MathF.Max(nearest, at.Z);
        }
        if (nearest > greatestDepth) return false;
        if (!ViewPoint.HasFullDepth) nearest = nearest * 0.5f + 0.5f;
        return IsBehind(nearest * Rounding, from, to, margin);
    }

    static float MarginFor(float step) => MathF.Min(LeastMargin + step * MarginAMetre, MostMargin);

    Matrix4x4 ToPicture(Matrix4x4 toWorld)
    {
        toWorld.Translation -= view.Position;
        return toWorld * view.AroundToClip;
    }

    /// <summary>What reaches past the edge of the picture may be seen there by now.</summary>
    bool IsBehind(float depth, Vector2 from, Vector2 to, float margin)
    {
        var blocks = new Vector2(Columns, Rows);
        (from, to) = ((from + Vector2.One) / 2 * blocks - new Vector2(margin), (to + Vector2.One) / 2 * blocks + new Vector2(margin));
        if (from.X < 0 || from.Y < 0 || to.X >= Columns || to.Y >= Rows) return false;
        for (int row = (int)from.Y; row <= (int)to.Y; row++)
            foreach (float farthest in Depths.AsSpan(row * Columns + (int)from.X, (int)to.X - (int)from.X + 1))
                if (farthest <= depth) return false;
        return true;
    }
}

/*
 * Remembers where the object has been in a ring of 128 points and draws them as one Ribbon.
 * LateFrame drops points that are too old and stores a new one after each Step of movement. Show
 * goes from the object back to the oldest point, and age as a share of Life sets width and colour.
 */
using System.Numerics;

namespace Kestrum.Platform;

/// <summary>What an object draws behind it while it moves.</summary>
public sealed class Trail : Effect, ILateFrame
{
    const int Most = 128;

    /// <summary>In seconds.</summary>
    public float Life = 0.6f;

    /// <summary>In metres, at the object and where it ends.</summary>
    public Vector2 Width = new(0.05f, 0);

    /// <summary>From the object to the end.</summary>
    public Color[] Colors = [Color.White, new(1, 1, 1, 0)];
    public float Brightness = 1;
    public float Shine = 1;
    public float Lit;

    /// <summary>In metres between two of its points.</summary>
    public float Step = 0.05f;

    readonly (Vector3 Place, double Time)[] points = new (Vector3, double)[Most];
    Gradient gradient;
    int newest, count;

    public void Clear() => count = 0;

    public void LateFrame(float seconds)
    {
        // The oldest point lies count - 1 places behind the newest: with newest 2 and count 5 that
        // is 126. Adding Most keeps the index from going below zero.
        double now = Stage.Clock.Seconds;
        while (count > 0 && now - points[(newest - count + 1 + Most) % Most].Time > Life) count--;
        Vector3 place = Transform.Position;
        if (count > 0 && Vector3.DistanceSquared(place, points[newest].Place) < Step * Step) return;
        newest = (newest + 1) % Most;
        points[newest] = (place, now);
        count = Math.Min(count + 1, Most);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Otherwise a trail enabled again elsewhere could be joined to its old place.
        Clear();
    }

    internal override void Show(QuadList list)
    {
        if (count == 0) return;
        var ribbon = new Ribbon(list, new QuadManner(0, Lit, 0).ToVector(), Shine);
        double now = Stage.Clock.Seconds;
        // The newest stored point may lag by almost a Step, so the ribbon starts at the object
        // itself.
        Add(ref ribbon, Transform.Position, 0);
        for (int i = 0; i < count; i++)
        {
            (Vector3 place, double time) = points[(newest - i + Most) % Most];
            Add(ref ribbon, place, (float)(now - time) / Life);
        }
    }

    void Add(ref Ribbon ribbon, Vector3 place, float age) =>
        ribbon.Add(place, float.Lerp(Width.X, Width.Y, age), gradient.At(Colors, age) * new Vector4(Brightness, Brightness, Brightness, 1));
}

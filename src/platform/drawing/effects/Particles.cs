using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Smoke, sparks, dust, water: many small pieces that leave the object forwards. What lies below it belongs to the same
/// effect: playing and stopping count for all of them.
/// </summary>
public sealed partial class Particles : Effect, ILateFrame
{
    public QuadShape Shape;

    /// <summary>Instead of a shape.</summary>
    public Texture? Picture;

    /// <summary>New ones a second.</summary>
    [Limits(0, 5000)] public float Rate = 20;

    /// <summary>As many more at the beginning.</summary>
    public int Burst;

    /// <summary>It stops by itself after so many seconds; 0 goes on and on.</summary>
    [Limits(0, 600)] public float Duration;
    public bool PlaysAtOnce = true;

    /// <summary>At the same time.</summary>
    public int Most = 200;

    // From, to: each piece gets something in between.
    [Limits(0, 600)] public Vector2 Life = Vector2.One;
    public Vector2 Speed = Vector2.One;
    [Limits(0, 100)] public Vector2 Size = new(0.1f, 0.1f);

    /// <summary>How far from straight ahead they may fly, in degrees; 180 is everywhere.</summary>
    [Limits(0, 180)] public float Spread = 15;

    /// <summary>They begin so far round the object.</summary>
    [Limits(0, 100)] public float Radius;

    /// <summary>Times its size, from the beginning to the end of its life.</summary>
    public Curve Growth = Curve.Through((0, 1), (1, 1));

    /// <summary>One after the other over its life; the opacity counts as well.</summary>
    public Color[] Colors = [Color.White];

    /// <summary>More than 1 shines.</summary>
    [Limits(0, 100)] public float Brightness = 1;

    /// <summary>1 falls like a stone, below 0 it rises.</summary>
    public float Gravity;

    /// <summary>The share of its speed that it loses in the first second.</summary>
    public float Drag;

    /// <summary>How much the air pushes it about, in metres a second each second.</summary>
    public float Swirl;

    /// <summary>The share of the object's own speed that it takes along.</summary>
    public float Inherits;

    /// <summary>Turns by up to so many degrees a second.</summary>
    public float Turning;

    /// <summary>As long as the way it flies in so many seconds.</summary>
    public float Stretch;

    /// <summary>0 hides what is behind, 1 adds its light.</summary>
    public float Shine;

    /// <summary>0 is as bright by night as by day.</summary>
    public float Lit = 1;

    /// <summary>In metres: so far in front of a wall it begins to fade.</summary>
    public float Softness = 0.2f;

    /// <summary>Nothing hides it: it leaves something that somebody holds before his eyes, and that may reach into a wall.</summary>
    public bool IsInFront;

    /// <summary>In metres: nothing of it shows nearer to the eye, as it would have to fly through the cabin where that sits.</summary>
    [Limits(0, 10)] public float Clearance;

    /// <summary>The share of its speed that it keeps when it hits the ground; 0 falls through.</summary>
    public float Bounce;

    /// <summary>Whether it may still make new ones.</summary>
    [NotAuthored]
    public bool Emits
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (Particles part in Parts) part.Emits = value;
        }
    } = true;

    /// <summary>Multiplies the rate, from moment to moment.</summary>
    [NotAuthored]
    public float RateShare
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (Particles part in Parts) part.RateShare = value;
        }
    } = 1;

    /// <summary>Colours all pieces, also those on their way.</summary>
    [NotAuthored] public Color Tint { get; set; } = Color.White;

    /// <summary>Until its time is over, or somebody stops it.</summary>
    public bool IsEmitting => isEmitting;

    /// <summary>Until its last piece has gone.</summary>
    public bool IsPlaying => isEmitting || count > 0;

    /// <summary>From the beginning; what flies goes on flying.</summary>
    public void Play()
    {
        Restart();
        foreach (Particles part in Parts) part.Play();
    }

    /// <summary>No new ones; the others live on.</summary>
    public void Stop()
    {
        isEmitting = false;
        foreach (Particles part in Parts) part.Stop();
    }

    public void Clear()
    {
        count = 0;
        foreach (Particles part in Parts) part.Clear();
    }

    /// <summary>So many at once, wherever the object is now.</summary>
    public void Emit(int pieces)
    {
        Prepare();
        for (int i = 0; i < pieces; i++) Begin(Transform.Position, Vector3.Zero);
    }
}

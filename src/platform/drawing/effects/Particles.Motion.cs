/*
 * Simulates the pieces of one emitter and turns them into quads. LateFrame first moves the living
 * pieces and then makes new ones, so that a newcomer, which Begin already ages and places by its
 * part of the frame, is not moved twice. The living fill the first count places of the array, in
 * no lasting order, and Prepare must give that array its size before Begin can add to it. Show
 * only reads the pieces, so it can run for several views between two frames.
 */
using System.Numerics;

namespace Kestrum.Platform;

public sealed partial class Particles
{
    const float EarthGravity = 9.81f;

    // Farther down nobody sees where it lands.
    const float DeepestGround = 6;

    struct Piece
    {
        public Vector3 Place, Velocity;
        /// <summary>
        /// Chance is drawn once, from 0 to just below 1, and stays for life: it shifts the wind and
        /// picks the variation of the shape.
        /// </summary>
        public float Age, Life, Size, Turn, Spin, Chance;
    }

    readonly List<Particles> parts = [];
    Piece[] pieces = [];
    Gradient gradient;
    int count;
    bool isEmitting;
    float seconds, due, ground;
    Vector3? lastPlace;
    Vector3 carried;

    // Children come and go rarely, and playing is no frame call.
    List<Particles> Parts
    {
        // Fills one reused list, so reading it again inside a loop over it would break that loop.
        // It holds direct children only; deeper ones are reached because each part passes the call
        // on.
        get
        {
            parts.Clear();
            for (int i = 0; i < Object.Children.Count; i++)
                if (Object.Children[i].Get<Particles>() is { } part)
                    parts.Add(part);
            return parts;
        }
    }

    public void LateFrame(float seconds)
    {
        // EffectsPass skips what dozes, so Restart and Begin clear this again.
        Dozes = !IsPlaying;
        if (seconds <= 0 || Dozes) return;
        Move(seconds);
        if (isEmitting) MakeNew(seconds);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysAtOnce) Restart();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        (isEmitting, count) = (false, 0);
    }

    void Prepare()
    {
        // Most may change during play: the array follows, and count is cut so that it never points
        // past the end.
        if (pieces.Length != Most) Array.Resize(ref pieces, Most);
        count = Math.Min(count, Most);
        if (Bounce <= 0) return;
        Vector3 place = Transform.Position;
        // One height, taken below the object, serves all pieces. Where the ray hits nothing, no
        // piece can get below negative infinity, so none lands.
        ground = Stage.Physics.Ray(place, -Vector3.UnitY, DeepestGround, LayerMask.Floor, out Hit hit) ? hit.Point.Y : float.NegativeInfinity;
    }

    void Move(float seconds)
    {
        // The power makes drag independent of the frame rate: with Drag 0.5, half the speed is
        // left after a second, in 30 steps or in 60. The clamp keeps the base above zero, as a
        // negative one would give NaN.
        float kept = MathF.Pow(Math.Clamp(1 - Drag, 0.0001f, 1), seconds), fall = EarthGravity * Gravity * seconds;
        for (int i = 0; i < count; i++)
        {
            ref Piece piece = ref pieces[i];
            piece.Age += seconds;
            if (piece.Age >= piece.Life)
            {
                // The last piece fills the gap, and i steps back so that this one is moved in the
                // same frame too.
                pieces[i--] = pieces[--count];
                continue;
            }
            piece.Velocity *= kept;
            piece.Velocity.Y -= fall;
            if (Swirl > 0) piece.Velocity += Wind(piece) * (Swirl * seconds);
            piece.Place += piece.Velocity * seconds;
            piece.Turn += piece.Spin * seconds;
            if (Bounce > 0 && piece.Place.Y < ground && piece.Velocity.Y < 0) Land(ref piece);
        }
    }

    // Neighbours drift alike, and none goes straight.
    static Vector3 Wind(in Piece piece)
    {
        float phase = piece.Chance * 6 + piece.Age * 1.7f;
        return new Vector3(
            MathF.Sin(piece.Place.Y * 3.1f + phase) + MathF.Sin(piece.Place.Z * 2.3f - phase),
            0.5f * MathF.Sin(piece.Place.X * 2.7f + phase),
            MathF.Sin(piece.Place.X * 2.9f + phase) + MathF.Sin(piece.Place.Y * 2.1f - phase));
    }

    void Land(ref Piece piece)
    {
        piece.Place.Y = ground;
        // Falling at 4 with Bounce 0.5, it rises at 2.
        piece.Velocity = new Vector3(piece.Velocity.X * 0.7f, -piece.Velocity.Y * Bounce, piece.Velocity.Z * 0.7f);
    }

    /// <summary>
    /// Burst goes straight into due, so it comes out even at a Rate of 0. Forgetting lastPlace
    /// keeps a jump since the last play from counting as speed.
    /// </summary>
    void Restart() => (Dozes, isEmitting, seconds, due, lastPlace) = (false, true, 0, Burst, null);

    void MakeNew(float passed)
    {
        Vector3 place = Transform.Position, from = lastPlace ?? place;
        // The first call after a restart has no earlier place to measure speed from. If pieces
        // inherit speed, it waits a frame, and the burst stays in due.
        bool knowsSpeed = lastPlace != null || Inherits == 0;
        lastPlace = place;
        if (!knowsSpeed) return; // what began now would be left behind
        Vector3 velocity = (place - from) / passed;
        carried = velocity * Inherits;
        // The lowest tier draws few pixels; half of the pieces tell the same story.
        float share = Stage.Drawing.Quality.Tier == 1 ? 0.6f : 1;
        if (Emits) due += Rate * RateShare * share * passed;
        // The fraction waits for the next frame: 20 a second at 60 frames adds a third each time,
        // so about every third frame makes one. Whole pieces beyond Most are dropped, not saved
        // up.
        int wanted = Math.Min((int)due, Most);
        due -= (int)due;
        if (wanted > 0) Prepare();
        for (int i = 0; i < wanted; i++)
        {
            // Spread over the way since the last frame, or a fast car would leave single puffs; but what it takes along has come along.
            float since = 1 - (i + 1f) / wanted;
            // Of four pieces, since is 0.75, 0.5, 0.25 and 0 of the frame.
            Begin(Vector3.Lerp(place, from, since * (1 - Inherits)), carried, since * passed);
        }
        seconds += passed;
        if (Duration > 0 && seconds >= Duration) isEmitting = false;
    }

    /// <summary>What left earlier in this frame has got somewhere since: without it, a slow machine turns a jet into dashes.</summary>
    void Begin(Vector3 from, Vector3 along, float since = 0)
    {
        if (count == pieces.Length) return;
        Dozes = false;
        Random random = Random.Shared;
        // Picking the cosine evenly, not the angle, keeps pieces from crowding round the middle;
        // at 180 degrees it runs from 1 to -1.
        float turn = random.NextSingle() * MathF.Tau, cosine = 1 - random.NextSingle() * (1 - MathF.Cos(Spread * MathF.PI / 180)), sine = MathF.Sqrt(1 - cosine * cosine);
        (float across, float up) = MathF.SinCos(turn);
        Vector3 way = Transform.DirectionToWorld(new Vector3(across * sine, up * sine, cosine));
        // The root spreads them evenly over the disc. Sharing across and up with the way makes
        // each start on the side it flies to.
        Vector3 aside = Radius > 0 ? Transform.DirectionToWorld(new Vector3(across, up, 0)) * (Radius * MathF.Sqrt(random.NextSingle())) : Vector3.Zero;
        Vector3 thrown = way * Between(Speed);
        pieces[count++] = new Piece
        {
            Place = from + aside + thrown * since, Age = since, Velocity = thrown + along, Life = MathF.Max(Between(Life), 0.01f), Size = Between(Size),
            Turn = Stretch > 0 || Shape == QuadShape.Flame ? 0 : random.NextSingle() * MathF.Tau,
            Spin = (random.NextSingle() * 2 - 1) * Turning * MathF.PI / 180, Chance = random.NextSingle(),
        };

        float Between(Vector2 limits) => limits.X + (limits.Y - limits.X) * random.NextSingle();
    }

    internal override void Show(QuadList list)
    {
        if (count == 0 || IsHidden(list)) return;
        Vector4 manner = new QuadManner(IsInFront ? 0 : Softness, Lit, Shape == QuadShape.Smoke ? Lit : 0).ToVector() with { W = IsInFront ? 1 : 0 };
        Vector4 tint = new(Light.Of(Tint) * Brightness, Tint.A);
        int variations = Picture == null ? Shape.Variations() : 1;
        for (int i = 0; i < count; i++)
        {
            ref Piece piece = ref pieces[i];
            if (Vector3.DistanceSquared(piece.Place, list.View.Position) < Clearance * Clearance) continue;
            float age = piece.Age / piece.Life, size = piece.Size * Growth.Evaluate(age);
            if (size <= 0 || !list.Frustum.Sees(piece.Place, size + Stretch * piece.Velocity.Length())) continue;
            Vector4 color = gradient.At(Colors, age) * tint;
            if (color.W <= 0.003f) continue;

            // Widen may change size, so the quad is built after it.
            color.W *= list.Widen(ref size, piece.Place);
            ref Quad quad = ref list.Add(piece.Place, Picture);
            if (Stretch > 0) Draw(ref quad, list.View, piece, size, color.W);
            else quad.Face(list.View, piece.Place, size, piece.Turn, color.W);
            // The corners already carry the opacity, which leaves w free for Shine.
            quad.Light = color with { W = Shine };
            quad.Cell = Picture == null ? Shape.Cell((int)(piece.Chance * variations)) : new Vector4(0, 0, 1, 1);
            quad.Manner = manner;
        }
    }

    /// <summary>Most chimneys smoke behind the houses of one's own street.</summary>
    bool IsHidden(QuadList list)
    {
        // The box below allows only for size, which a stretched piece would outgrow. Reading
        // pieces[0] relies on Show having ruled out a count of 0.
        if (IsInFront || Stretch > 0 || list.Foreground is not { } foreground) return false;
        (Vector3 from, Vector3 to) = (pieces[0].Place, pieces[0].Place);
        float largest = 0;
        for (int i = 0; i < count; i++)
        {
            ref Piece piece = ref pieces[i];
            (from, to) = (Vector3.Min(from, piece.Place), Vector3.Max(to, piece.Place));
            largest = MathF.Max(largest, piece.Size * Growth.Evaluate(piece.Age / piece.Life));
        }
        // Lying flat before the eye, a piece reaches to its corners, and counts as not quite so much nearer.
        var reach = new Vector3(largest * 0.71f);
        return foreground.Hides(new Bounds(from - reach, to + reach), Matrix4x4.Identity);
    }

    /// <summary>Along its way, as a shutter would see it that moves with what threw it.</summary>
    void Draw(ref Quad quad, in ViewAxes view, in Piece piece, float size, float opacity)
    {
        Vector3 velocity = piece.Velocity - carried;
        float speed = velocity.Length();
        // At speed 10, Stretch 0.05 and size 0.1 it is 0.6 long, but only 0.3 at an age of 0.01.
        Vector3 way = speed > 0.01f ? velocity / speed : view.Up, half = way * ((speed * MathF.Min(Stretch, 2 * piece.Age) + size) / 2); // it never reaches back behind where it began
        Vector3 side = Vector3.Cross(way, piece.Place - view.Position);
        // Flying straight at the eye, the cross product vanishes and could not be normalized.
        side = side.LengthSquared() > 1e-8f ? Vector3.Normalize(side) * (size / 2) : view.Right * (size / 2);
        quad.Span(piece.Place - half, piece.Place + half, side, side, opacity, opacity);
    }
}

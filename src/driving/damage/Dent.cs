using System.Runtime.CompilerServices;

namespace Kestrum;

/// <summary>
/// What a hit does to all that lies round it, in the space of the car: it goes the way of the push, less and less with the
/// distance. Sheet metal that gets shorter on this way has to go somewhere: it folds outwards and gets creases.
/// </summary>
readonly struct Dent(Bounds touched, Vector3 push, float radius) : IBend
{
    const float Folded = 0.45f, Creased = 0.2f, BarGives = 0.82f, BarKinks = 0.12f; // as a share of the push
    const float FoldLength = 0.42f;
    const float FoldedDown = 0.15f; // of what it does upwards: below a bumper it would hang in rags
    const float CreasesFrom = 0.2f; // metres from the middle, which is as deep as the push
    static readonly Vector3 backbone = new(0, 0.5f, 0), halfCar = new(0.8f, 0.35f, 2); // it folds away from there

    readonly Vector3 way = push.LengthSquared() > 0 ? Vector3.Normalize(push) : Vector3.UnitY;
    readonly float depth = push.Length();

    public bool Scratches => true;
    public Bounds Reach { get; } = new(touched.Min - new Vector3(radius), touched.Max + new Vector3(radius));

    /// <summary>From 0 to 1, how much of the hit arrives here.</summary>
    public float ShareAt(Vector3 place) => MathF.Max(1 - Vector3.Distance(place, touched.ClosestPoint(place)) / radius, 0);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector3 Move(Vector3 corner)
    {
        float share = ShareAt(corner);
        if (share == 0) return corner;
        // The same for all that lies one behind the other, or inner sheets would come out through outer ones.
        float along = Vector3.Dot(corner, way);
        Vector3 across = corner - way * along, outwards = (corner - backbone) / halfCar;
        outwards.Y = MathF.Max(outwards.Y, outwards.Y * FoldedDown);
        outwards -= way * Vector3.Dot(outwards, way);
        if (outwards.LengthSquared() > 1) outwards = Vector3.Normalize(outwards);

        float crease = Creases(across), fromMiddle = MathF.Min(Vector3.Distance(corner, touched.Center) / CreasesFrom, 1);
        float fold = share * (1 - share) * 4 * (0.6f + 0.4f * Fold((along + crease * 0.05f) / FoldLength));
        return corner + push * (share * (1 + Creased * fromMiddle * crease)) + outwards * (depth * Folded * fold);
    }

    /// <summary>From -1 to 1: sheet metal bends in sharp lines between even fields.</summary>
    static float Creases(Vector3 place)
    {
        float wide = Fold(place.X * 1.9f + place.Y * 1.1f + place.Z * 1.7f), steep = Fold(place.X * 1.7f - place.Y * 2.9f - place.Z * 1.5f + 0.37f);
        return wide * 0.45f + steep * 0.3f + Fold(place.X * 2.9f + place.Y * 2.5f - place.Z * 3.3f + wide * 0.4f) * 0.25f;
    }

    /// <summary>What is no sheet metal gives way without any fold.</summary>
    public Vector3 Press(Vector3 corner)
    {
        float share = ShareAt(corner);
        return corner + push * (share * share * (3 - 2 * share));
    }

    /// <summary>How far a stiff bar across the car gives way there: it keeps its section, and is straight between its kinks.</summary>
    public Vector3 Kink(Vector3 place) => push with { Y = 0 } * (ShareAt(place) * (BarGives + BarKinks * Fold(place.X * 0.8f + 0.3f)));

    /// <summary>Up and down between -1 and 1 in straight lines.</summary>
    static float Fold(float along) => 4 * MathF.Abs(along - MathF.Round(along)) - 1;
}

/// <summary>A dent as one part of the car sees it.</summary>
readonly struct DentInPart(Dent dent, Matrix4x4 toCar, Matrix4x4 fromCar) : IBend
{
    public Bounds Reach => dent.Reach.Placed(fromCar);

    /// <summary>For what is padded: how far its middle is pushed.</summary>
    Vector3? Whole { get; init; }

    /// <summary>For a stiff thing, which stays flat: how far its two ends are pushed, and where they are.</summary>
    (Vector3 Left, Vector3 Right, float From, float Width)? Chord { get; init; }

    /// <summary>How much of a push shows on what is padded; the rest it goes along as a whole.</summary>
    const float Yields = 0.6f;

    bool IsPadded { get; init; }

    /// <summary>For a thing that is straight again on a bent car: how far its two ends are pushed, and where they are across the car.</summary>
    (Vector3 Left, Vector3 Right, float From, float Width)? Ends { get; init; }

    /// <summary>For a bumper and what is screwed on it: its middle, as the car sees it.</summary>
    public Vector3? Bar { get; init; }

    /// <summary>Whatever hits a bumper again meets it further in, as it does all that is behind it.</summary>
    /// <param name="pushed">By what came before, in the space of the thing.</param>
    public DentInPart After(Vector3 pushed) => Bar is { } bar ? this with { Bar = bar + Vector3.TransformNormal(pushed, toCar) } : this;

    public bool Leans => Ends != null;
    public bool Scratches => !IsPadded && Ends == null;

    public Vector3 Move(Vector3 corner) => corner + (Ends is { } ends ? Vector3.TransformNormal(Vector3.Lerp(ends.Left, ends.Right, (Vector3.Transform(corner, toCar).X - ends.From) / ends.Width), fromCar) : PushOn(corner));

    Vector3 PushOn(Vector3 corner) =>
        Chord is { } chord ? Vector3.Lerp(chord.Left, chord.Right, (corner.X - chord.From) / chord.Width)
        : Whole is { } whole ? Vector3.Lerp(whole, PushAt(corner), Yields)
        : PushAt(corner);

    /// <summary>It keeps its shape and goes back with what is behind its ends, or it would hang in the air before that. Whoever fits one holds it level.</summary>
    /// <param name="shape">Of all of it, in the space of the car.</param>
    public DentInPart Leaning(in Bounds shape)
    {
        Vector3 end = new(shape.Size.X / 2, 0, 0), left = shape.Center - end, right = shape.Center + end;
        return this with { Ends = ((dent.Press(left) - left) with { Y = 0 }, (dent.Press(right) - right) with { Y = 0 }, shape.Min.X, shape.Size.X) };
    }

    /// <summary>Seats and dashboards keep their shape: sheet metal folds round them.</summary>
    public DentInPart Padded(in Bounds shape)
    {
        DentInPart padded = this with { IsPadded = true };
        return padded with { Whole = padded.PushAt(shape.Center) };
    }

    /// <summary>It leans on what bends behind it, at both its ends, and nothing in between comes through.</summary>
    /// <param name="shape">In its own space.</param>
    public DentInPart Stiff(in Bounds shape)
    {
        (Vector3 left, Vector3 right) = (PushAt(shape.Center with { X = shape.Min.X }), PushAt(shape.Center with { X = shape.Max.X }));
        (float sinks, Vector3 back) = (0, default);
        for (int i = 1; i < 8; i++)
        {
            Vector3 push = PushAt(shape.Center with { X = float.Lerp(shape.Min.X, shape.Max.X, i / 8f) }), own = Vector3.Lerp(left, right, i / 8f);
            if (own.Length() - push.Length() > sinks) (sinks, back) = (own.Length() - push.Length(), own - push);
        }
        return this with { Chord = (left - back, right - back, shape.Min.X, shape.Size.X) };
    }

    Vector3 PushAt(Vector3 corner)
    {
        Vector3 place = Vector3.Transform(corner, toCar);
        if (Bar is { } bar) return Vector3.TransformNormal(dent.Kink(bar with { X = place.X }), fromCar);
        return Vector3.TransformNormal((IsPadded ? dent.Press(place) : dent.Move(place)) - place, fromCar);
    }
}

namespace Kestrum;

/// <summary>
/// A shot of the film as it can be taken where the car stands: nose to a wall nobody films it from the front. It is turned about
/// the car and taken from nearer until nothing hides it.
/// </summary>
sealed class FreeShot
{
    const int WaysRound = 12, Glimpses = 5;
    const float Room = 0.25f, Thin = 0.08f, GoodEnough = 0.97f, SideCosts = 0.12f, RearCosts = 0.1f, NearCosts = 0.35f;

    /// <summary>A car is narrow, and long: from its side one looks closer to its middle, and sees more.</summary>
    const float Narrow = 0.6f, Long = 0.25f, WidestView = 62;
    static readonly float[] nearer = [1, 0.8f, 0.62f, 0.48f];

    /// <summary>Of the car, as most are built: who sees all of them sees it. A post fits between the corners alone.</summary>
    static readonly Vector3[] spots =
    [
        new(0.7f, 0.7f, 1.7f), new(-0.7f, 0.7f, 1.7f), new(0.7f, 0.7f, -1.7f), new(-0.7f, 0.7f, -1.7f),
        new(0.75f, 0.75f, 0.9f), new(-0.75f, 0.75f, 0.9f), new(0.7f, 1, 0), new(-0.7f, 1, 0), new(0.75f, 0.75f, -0.9f), new(-0.75f, 0.75f, -0.9f), new(0, 0.4f, 1.9f),
    ];
    static readonly LayerMask walls = LayerMask.Of(Layer.Default, Layer.Ground, Layer.Terrain), machines = LayerMask.Of(Layer.CarPart);

    /// <summary>In meters, of whoever stands there, and how much of the picture's height the dark bars leave.</summary>
    const float Shoulders = 0.35f, Tall = 1.95f, BetweenBars = 0.76f;

    readonly AnimatedTutorialEnd.Shot shot;
    readonly Transform car;
    readonly HitFilter solid, loose;
    readonly Collider[] touched = new Collider[1];
    float angle, near = 1;

    public FreeShot(AnimatedTutorialEnd.Shot shot, CarView car, SceneObject? player)
    {
        (this.shot, this.car) = (shot, car.Transform);
        (solid, loose) = (new HitFilter(walls, WithTriggers: false, Except: player), new HitFilter(machines, WithTriggers: false, Except: car.visibleRoot));
        (float Angle, float Near, float Worth) best = (angle, near, float.MinValue);
        foreach (float distance in nearer)
            for (int way = 0; way < WaysRound && best.Worth < GoodEnough; way++)
            {
                // To the left and right of the planned one first.
                (angle, near) = ((way + 1) / 2 * (way % 2 == 0 ? -1 : 1) * MathF.Tau / WaysRound, distance);
                float costs = SideCosts * FromSide + RearCosts * (1 - MathF.Cos(angle)) / 2 + NearCosts * (1 - distance);
                if (1 - costs <= best.Worth) continue;
                float worth = Clearness() - costs;
                if (worth > best.Worth) best = (angle, near, worth);
            }
        (angle, near) = (best.Angle, best.Near);
    }

    /// <summary>What comes nearer has to see more.</summary>
    public float FieldOfView => MathF.Min(MathF.Max(WidestView, shot.fieldOfView), shot.fieldOfView * (1 + Long * FromSide) / MathF.Sqrt(near));

    float FromSide => MathF.Abs(MathF.Sin(angle));

    public (Vector3 Place, Vector3 Seen) At(float share)
    {
        Vector3 seen = Vector3.Lerp(shot.looksAt, shot.looksAtLast, share), place = Vector3.Lerp(seen, Vector3.Lerp(shot.from, shot.to, share), near);
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
        (place, seen) = (Vector3.Transform(place, turn), Vector3.Transform(seen, turn));
        return (car.PointToWorld(place), car.PointToWorld(seen with { X = seen.X * (1 - Narrow * FromSide) }));
    }

    /// <summary>1 where the whole car is seen all the time.</summary>
    public float Clearness()
    {
        float clear = 0;
        for (int i = 0; i < Glimpses; i++)
        {
            (Vector3 place, Vector3 seen) = At(i / (Glimpses - 1f));
            if (!IsFree(seen, place) || Stage.Current.Physics.OverlapSphere(place, Room, solid, touched) > 0) continue;
            int free = 0;
            foreach (Vector3 spot in spots)
                if (IsFree(car.PointToWorld(spot), place))
                    free++;
            clear += (1 + free) / (1f + spots.Length) / Glimpses;
        }
        return clear;
    }

    /// <summary>The border of the picture would cut through somebody who stands there.</summary>
    public bool Cuts(Vector3 feet)
    {
        Vector2 picture = Stage.Current.Drawing.ScreenSize;
        float high = MathF.Tan(FieldOfView / 2 * MathF.PI / 180), wide = high * picture.X / picture.Y;
        high *= BetweenBars;
        for (int i = 0; i < Glimpses; i++)
        {
            (Vector3 place, Vector3 seen) = At(i / (Glimpses - 1f));
            Vector3 body = Vector3.Transform(feet - place, Quaternion.Conjugate((seen - place).LookRotation()));
            if (body.Z < -Shoulders) continue;
            float far = MathF.Max(body.Z, Shoulders), left = (body.X - Shoulders) / far, right = (body.X + Shoulders) / far, low = body.Y / far, top = (body.Y + Tall) / far;
            bool isSeen = right > -wide && left < wide && top > -high && low < high, isWhole = left > -wide && right < wide && low > -high && top < high;
            if (isSeen && !isWhole) return true;
        }
        return false;
    }

    bool IsFree(Vector3 from, Vector3 to) => IsFree(from, to, solid) && IsFree(from, to, loose);
    static bool IsFree(Vector3 from, Vector3 to, HitFilter things) => !Stage.Current.Physics.SphereCast(from, Thin, to - from, Vector3.Distance(from, to), things, out _);
}

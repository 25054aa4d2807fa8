namespace Kestrum;

/// <summary>What wheels throw up and metal strikes out of stone.</summary>
public sealed class Quorv_Particles : Component
{
    const int maximumContactSparkle = 5;
    const float HardHit = 5, Scratch = 2; // metres per second
    const float Springy = 0.5f; // of the speed that comes back
    const float FullHit = 500; // newton seconds
    const float RimSparks = 250; // rpm
    const float FullSlip = 0.9f, Thickest = 20, ThickBy = 7, Thin = 0.08f, ThinUntil = 9, DustThinUntil = 20; // then metres per second; a share; metres per second
    const float DraggingPanel = 5;
    const double ScratchPause = 0.08, StillRubs = 0.15; // seconds
    const int ShardsOfALamp = 24;

    static readonly Quaternion thrownBack = Angles.ToRotation(new Vector3(-28, 180, 0)), thrownAhead = Angles.ToRotation(new Vector3(-28, 0, 0));

    /// <summary>Of a hit, of metal that slides along something, of the rim of a flat tyre, of a lamp that breaks, and of a crash.</summary>
    public Template contactParticles = null!, scratchParticles = null!, wheelSparkleParticles = null!, glassParticles = null!, wreckageParticles = null!;

    /// <summary>Only what lies in these layers strikes sparks out of a car that slides along it.</summary>
    public LayerMask collisionFilter = LayerMask.All;

    /// <summary>Of the smoke from the tyres, and of whatever they throw up while they spin on the spot.</summary>
    [NotAuthored] public Color burnoutColor = Color.White;

    readonly List<Trail> wheels = [];
    readonly Particles[] contactSparkeList = new Particles[maximumContactSparkle], scratchSparkeList = new Particles[maximumContactSparkle];
    Particles glass = null!, wreckage = null!;
    Quorv_CarController car = null!;
    Quorv_GroundMaterials grounds = null!;
    double lastScratch, lastRub;
    bool rubs;

    /// <summary>One wheel's clouds, by ground, and the last one for wherever it is wet; made when they are first needed.</summary>
    sealed class Trail(Quorv_WheelCollider wheel, int grounds)
    {
        public readonly Particles?[] Clouds = new Particles?[grounds];
        public Quorv_WheelCollider Wheel => wheel;
        public Particles? Sparks;
    }

    public void Init(Quorv_CarController owner, bool active)
    {
        Enabled = active;
        if (wheels.Count > 0) return;
        car = owner;
        // Made in the moment of a crash, they would hold it up.
        for (int i = 0; i < maximumContactSparkle; i++) (contactSparkeList[i], scratchSparkeList[i]) = (Resting(contactParticles), Resting(scratchParticles));
        (glass, wreckage) = (Resting(glassParticles), Resting(wreckageParticles));
        grounds = Quorv_GroundMaterials.Instance;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) wheels.Add(new Trail(wheel, grounds.frictions.Length + 1));
    }

    /// <summary>Whether the driver lets the wheels spin on the spot.</summary>
    public bool IsAxleBurningout()
    {
        foreach (Quorv_Axle axle in car.AxleManager!.Axles)
            if (axle.isUsedForBurnOut)
                return axle.IsBurningOut.Value;
        return false;
    }

    internal void QuorvUpdate()
    {
        // What has come to rest on the car never says that it left.
        if (rubs && Stage.Clock.Seconds - lastRub > StillRubs) StopRubbing();
        bool burnsOut = IsAxleBurningout();
        // Who slides past leaves his smoke behind, and would have none about him.
        float speed = MathF.Abs(car.speed) / 3.6f, thicker = 1 + MathF.Min(speed, Thickest) / ThickBy;
        // And who only wants to get away from a wall would not see where to.
        float thinSmoke = Thinner(speed / ThinUntil), thinDust = Thinner(speed / DustThinUntil);
        bool isWet = Stage.Drawing.Wetness > 0;
        foreach (Trail trail in wheels)
        {
            Quorv_WheelCollider wheel = trail.Wheel;
            bool splashes = isWet && !wheel.Ground.burnsRubber;
            bool spins = burnsOut && wheel.connectedAxle is { isUsedForBurnOut: true };
            bool throws = wheel.WheelCollider.IsRunning && wheel.isGrounded && (spins || !burnsOut && (wheel.isSkidding || wheel.Ground.dustyFrom > 0 && MathF.Abs(car.speed) > wheel.Ground.dustyFrom));
            for (int i = 0; i < trail.Clouds.Length; i++)
            {
                bool isHere = throws && i == (splashes ? grounds.frictions.Length : wheel.groundIndex);
                if (isHere) trail.Clouds[i] ??= (splashes ? grounds.wetParticles : wheel.Ground.groundParticles).Spawn<Particles>(wheel.Object);
                if (trail.Clouds[i] is not { } cloud) continue;
                cloud.Emits = isHere;
                if (!isHere) continue;
                cloud.Transform.Position = wheel.wheelHit?.Point ?? wheel.WheelCollider.Center;
                cloud.Transform.LocalRotation = wheel.WheelCollider.Rpm < 0 ? thrownAhead : thrownBack;
                float thinner = wheel.Ground.burnsRubber ? thinSmoke : thinDust;
                Color tint = spins || wheel.Ground.burnsRubber ? burnoutColor : Color.White;
                cloud.Tint = spins ? tint : tint with { A = tint.A * MathF.Sqrt(thinner) };
                cloud.RateShare = spins ? 1 : Math.Clamp(wheel.totalSlip / FullSlip, 0.25f, 1) * thicker * thinner;
            }

            // A rim in the air touches nothing.
            bool grinds = wheel.deflated && wheel.isGrounded && MathF.Abs(wheel.WheelCollider.Rpm) >= RimSparks;
            if (grinds) trail.Sparks ??= wheelSparkleParticles.Spawn<Particles>(wheel.Object);
            if (trail.Sparks is not { } sparks) continue;
            sparks.Emits = grinds;
            if (!grinds) continue;
            sparks.Transform.Position = wheel.wheelHit?.Point ?? wheel.WheelCollider.Center;
            sparks.Transform.LocalRotation = wheel.WheelCollider.Rpm < 0 ? thrownAhead : thrownBack;
        }
    }

    /// <summary>Nothing hangs in the air any more.</summary>
    public void ClearAir()
    {
        foreach (Trail trail in wheels)
            foreach (Particles? cloud in trail.Clouds)
                cloud?.Clear();
    }

    static float Thinner(float moves) => float.Lerp(Thin, 1, MathF.Min(moves * moves, 1));

    internal void Hit(Contact contact)
    {
        if (IsRunning && StrikesSparks(contact) && contact.Points.Length > 0 && contact.RelativeVelocity.Length() >= HardHit)
            Strike(contact.Points[0], contact.Normal, contact.Impulse / FullHit);
    }

    /// <summary>Fences, crates and tables are of wood, and what bounces is of rubber.</summary>
    static bool StrikesSparks(Contact contact) => contact.OtherBody?.Object.Get<Quorv_Prop>() == null && contact.Other.Surface is not { Bounce: > Springy };

    /// <summary>Metal that slides along something.</summary>
    internal void Rub(Contact contact)
    {
        if (!IsRunning || !StrikesSparks(contact)) return;
        // As it slides now: how fast it came tells only of the first moment.
        Vector3 slides = contact.Points.Length == 0 ? default : (contact.OtherBody?.VelocityAt(contact.Points[0]) ?? default) - car.RB.VelocityAt(contact.Points[0]);
        float speed = slides.Length();
        if (speed < Scratch)
        {
            foreach (Particles spark in scratchSparkeList) spark.Emits = false;
            return;
        }
        if (!collisionFilter.Has(contact.Other.Object.Layer)) return;
        (rubs, lastRub) = (true, Stage.Clock.Seconds);
        // Torn off and carried along for a moment.
        Vector3 way = contact.Normal - slides / speed + Vector3.UnitY * 0.5f;
        for (int i = 0; i < Math.Min(contact.Points.Length, scratchSparkeList.Length); i++)
        {
            Particles spark = scratchSparkeList[i];
            (spark.Emits, spark.RateShare) = (true, speed);
            Place(spark, contact.Points[i], way);
            if (spark.Object.Active && spark.IsEmitting) continue;
            spark.Object.Active = true;
            spark.Play();
        }
    }

    internal void StopRubbing()
    {
        rubs = false;
        foreach (Particles spark in scratchSparkeList) spark.Stop();
    }

    /// <summary>A piece of the car that drags along the road.</summary>
    internal void Scrape(Vector3 at)
    {
        if (!IsRunning || Stage.Clock.Seconds - lastScratch < ScratchPause) return;
        lastScratch = Stage.Clock.Seconds;
        Strike(at, Vector3.UnitY, DraggingPanel);
    }

    /// <summary>Several lamps may break in the same moment.</summary>
    internal void Shatter(Vector3 at)
    {
        Place(glass, at, Vector3.UnitY);
        glass.Object.Active = true;
        glass.Emit(ShardsOfALamp);
    }

    /// <summary>A crash that one sees over the roof, too.</summary>
    internal void Wreck(Vector3 at, float force)
    {
        if (!IsRunning) return;
        Place(wreckage, at, Vector3.UnitY);
        (wreckage.Object.Active, wreckage.RateShare) = (true, force);
        wreckage.Play();
    }

    void Strike(Vector3 at, Vector3 away, float force)
    {
        foreach (Particles spark in contactSparkeList)
        {
            if (spark.Object.Active && spark.IsPlaying) continue;
            spark.RateShare = force;
            Place(spark, at, away + Vector3.UnitY * 0.4f);
            spark.Object.Active = true;
            spark.Play();
            return;
        }
    }

    static void Place(Particles effect, Vector3 at, Vector3 way) => (effect.Transform.Position, effect.Transform.Rotation) = (at, Angles.LookAlong(way));

    Particles Resting(Template effect)
    {
        Particles made = effect.Spawn<Particles>(Object)!;
        made.Object.Active = false;
        return made;
    }
}

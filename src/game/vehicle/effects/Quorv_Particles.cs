namespace Kestrum;

/// <summary>What wheels throw up and metal strikes out of stone.</summary>
public sealed class Quorv_Particles : Component
{
    const float HardHit = 5, Scratch = 2; // metres per second
    const float RimSparks = 250; // rpm
    const float FullSlip = 0.9f;
    const double ScratchPause = 0.08;

    static readonly Quaternion thrownBack = Angles.ToRotation(new Vector3(-28, 180, 0)), thrownAhead = Angles.ToRotation(new Vector3(-28, 0, 0));

    /// <summary>Of a hit, of the rim of a flat tyre, and of a lamp that breaks.</summary>
    public Template contactParticles = null!, wheelSparkleParticles = null!, glassParticles = null!;

    /// <summary>Of the smoke while wheels spin on the spot.</summary>
    [NotAuthored] public Color burnoutColor = Color.White;

    readonly List<Trail> wheels = [];
    Particles contact = null!, glass = null!;
    double lastScratch;

    /// <summary>One wheel's clouds, by ground; made when they are first needed.</summary>
    sealed class Trail(Quorv_WheelCollider wheel, int grounds)
    {
        public readonly Particles?[] Clouds = new Particles?[grounds];
        public Quorv_WheelCollider Wheel => wheel;
        public Particles? Sparks;
    }

    public void Init(Quorv_CarController car, bool active)
    {
        Enabled = active;
        if (wheels.Count > 0) return;
        // Made in the moment of a crash, they would hold it up.
        (contact, glass) = (contactParticles.Spawn<Particles>(Object)!, glassParticles.Spawn<Particles>(Object)!);
        contact.Object.Active = glass.Object.Active = false;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) wheels.Add(new Trail(wheel, Quorv_GroundMaterials.Instance.frictions.Length));
    }

    internal void QuorvUpdate(Quorv_CarController car)
    {
        foreach (Trail trail in wheels)
        {
            Quorv_WheelCollider wheel = trail.Wheel;
            bool spins = wheel.connectedAxle is { IsBurningOut.Value: true };
            bool throws = wheel.WheelCollider.IsRunning && wheel.isGrounded && (spins || wheel.isSkidding && MathF.Abs(car.speed) > 3);
            for (int i = 0; i < trail.Clouds.Length; i++)
            {
                bool isHere = throws && i == wheel.groundIndex;
                if (isHere) trail.Clouds[i] ??= wheel.Ground.groundParticles.Spawn<Particles>(wheel.Object);
                if (trail.Clouds[i] is not { } cloud) continue;
                cloud.Emits = isHere;
                if (!isHere) continue;
                cloud.Transform.Position = wheel.wheelHit?.Point ?? wheel.WheelCollider.Center;
                cloud.Transform.LocalRotation = wheel.WheelCollider.Rpm < 0 ? thrownAhead : thrownBack;
                cloud.Tint = spins ? burnoutColor : Color.White;
                cloud.RateShare = spins ? 1 : Math.Clamp(wheel.totalSlip / FullSlip, 0.25f, 1);
            }

            bool grinds = wheel.deflated && wheel.isGrounded && MathF.Abs(wheel.WheelCollider.Rpm) >= RimSparks;
            if (grinds) trail.Sparks ??= wheelSparkleParticles.Spawn<Particles>(wheel.Object);
            if (trail.Sparks != null) trail.Sparks.Emits = grinds;
        }
    }

    internal void Hit(Contact contact)
    {
        if (IsRunning && contact.Points.Length > 0 && contact.RelativeVelocity.Length() >= HardHit) Spark(contact.Points[0]);
    }

    /// <summary>A piece of the car that drags along the road.</summary>
    internal void Scrape(Vector3 at)
    {
        if (!IsRunning || Stage.Clock.Seconds - lastScratch < ScratchPause) return;
        lastScratch = Stage.Clock.Seconds;
        Spark(at);
    }

    internal void Shatter(Vector3 at) => Burst(glass, at);

    /// <summary>Metal that slides along something.</summary>
    internal void Rub(Contact contact)
    {
        if (contact.Points.Length > 0 && contact.RelativeVelocity.Length() >= Scratch) Scrape(contact.Points[0]);
    }

    void Spark(Vector3 at) => Burst(contact, at);

    static void Burst(Particles effect, Vector3 at)
    {
        effect.Object.Active = true;
        effect.Transform.Position = at;
        effect.Play();
    }
}

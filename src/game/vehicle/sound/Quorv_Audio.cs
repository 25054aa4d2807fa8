/*
 * Turns the state of a car into sound, with one CarSound for each noise. Lasting noises get a new
 * volume through Sustain in each QuorvUpdate, down to 0 when they end; short ones start with Once,
 * on a crash, a gear change or the like. Init has to come first, as it makes the sounds out of the
 * settings and the list of grounds.
 */
namespace Kestrum;

/// <summary>All that one hears of a car besides its engine.</summary>
public sealed class Quorv_Audio : Component
{
    const float HardestCrash = 25000; // newton seconds
    const float LoudestWind = 200; // km/h
    const float SlowestCrash = 0.06f;
    const float LoudestRattle = 0.4f;

    /// <summary>
    /// The gear at the last update; Power compares it with the present one to hear a change.
    /// </summary>
    [NotAuthored] public int lastGear;
    [NotAuthored] public CarSound turboSound = null!, blowSound = null!, gearboxSound = null!, reverseSound = null!, windSound = null!, brakeSound = null!;
    [NotAuthored] public CarSound nosSound = null!, wheelDeflateSound = null!, wheelInflateSound = null!, wheelFlatSound = null!, honkSound = null!, glassSound = null!;

    /// <summary>Light, medium and heavy.</summary>
    [NotAuthored] public CarSound[] crashSound = [];

    /// <summary>
    /// One for each ground, in the order of frictions, so that a wheel's groundIndex finds its
    /// sound.
    /// </summary>
    CarSound[] skids = [];

    public Quorv_CarController? CarController { get; private set; }

    /// <summary>Somebody leans on the horn.</summary>
    [NotAuthored] public bool Honks { get; set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        // Stands for all the sounds: once it is there, another Init changes only the car and
        // whether this is enabled.
        if (turboSound != null) return;
        Quorv_Settings settings = Quorv_Settings.Instance;
        turboSound = new(this, settings.turboClip);
        blowSound = new(this, settings.blowoutClip);
        gearboxSound = new(this, settings.gearClips, 0.8f);
        reverseSound = new(this, settings.reversingClip);
        windSound = new(this, settings.windClip, 0.7f);
        brakeSound = new(this, settings.brakeClip, 0.6f);
        nosSound = new(this, settings.NOSClip);
        wheelDeflateSound = new(this, settings.wheelDeflateClip);
        wheelInflateSound = new(this, settings.wheelInflateClip);
        wheelFlatSound = new(this, settings.wheelFlatClip);
        glassSound = new(this, settings.glassClip, 0.7f);
        honkSound = new(this, settings.honkSound);
        crashSound = [.. settings.crashClips.Select(sound => new CarSound(this, sound))];
        skids = [.. Quorv_GroundMaterials.Instance.frictions.Select(ground => new CarSound(this, ground.groundSound, ground.volume))];
    }

    public void DeflateWheel() => wheelDeflateSound.Once();
    public void InflateWheel() => wheelInflateSound.Once();

    /// <summary>Something hit the car, that hard.</summary>
    internal void Crash(float impulse)
    {
        float force = MathF.Min(impulse / HardestCrash, 1);
        // Below 0.06 * 25000 = 1500 newton seconds a knock stays silent.
        if (force < SlowestCrash || crashSound.Length == 0) return;
        // With three sounds, a force of 0.5 gives (int)1.5 = 1, the medium one, at volume 0.7. A
        // force of 1 would give 3, past the end, hence the cap.
        crashSound[Math.Min((int)(force * crashSound.Length), crashSound.Length - 1)].Once(0.4f + 0.6f * force);
    }

    /// <summary>Loose sheet metal, from 0 to 1.</summary>
    internal void Rattle(float force)
    {
        if (crashSound.Length > 0) crashSound[0].Once(MathF.Min(force, 1) * LoudestRattle);
    }

    internal void ShatterLamp() => glassSound.Once();

    /// <summary>What lasts for one step only: a frame would miss it, or hear it twice.</summary>
    internal void Step(Quorv_CarController car)
    {
        // Compared with false, so that a car without a gearbox stays silent too.
        if (car.Engine is { turboBlowOut: true } && car.Gearbox?.IsInLastGear() == false) blowSound.Once();
    }

    internal void QuorvUpdate(Quorv_CarController car)
    {
        Power(car);
        Wheels(car);
        nosSound.Sustain(car.nosInUse ? 1 : 0);
        windSound.Sustain(MathF.Min(MathF.Abs(car.speed) / LoudestWind, 1));
        // Honks sounds the horn of any car, the player's key only that of his own while he
        // controls it.
        honkSound.Sustain(Honks || car.IsPlayers && car.canControl && Quorv_InputManager.Instance.IsHonking ? 1 : 0);
    }

    protected override void OnDisabled()
    {
        // It can be disabled before Init has made the sounds.
        if (turboSound == null) return;
        // Only the lasting sounds hold on to a borrowed source, and a volume of 0 gives it back.
        // What Once plays ends by itself.
        foreach (CarSound sound in (CarSound[])[turboSound, reverseSound, windSound, brakeSound, nosSound, wheelFlatSound, honkSound, .. skids]) sound.Sustain(0);
    }

    void Power(Quorv_CarController car)
    {
        if (car.Engine is { } engine) turboSound.Sustain(engine.turboCharged ? engine.turboChargePsi / engine.maxTurboChargePsi : 0);
        if (car.currentGear != lastGear) gearboxSound.Once();
        lastGear = car.currentGear;
        // Only backwards: -20 gives 0.5 and a pitch of 0.9, -40 or faster the full sound, and
        // driving forward gives 0.
        float backwards = Math.Clamp(car.speed / -40, 0, 1);
        reverseSound.Sustain(backwards, 0.8f + 0.2f * backwards);
    }

    void Wheels(Quorv_CarController car)
    {
        float brake = 0;
        if (car.FrontAxle is { leftWheelCollider: { } left, rightWheelCollider: { } right } front)
        {
            // At least 1 below the line, so that an axle without brake torque does not divide by
            // zero.
            float pressed = (left.WheelCollider.BrakeTorque + right.WheelCollider.BrakeTorque) / MathF.Max(front.maxBrakeTorque, 1);
            // Brakes pressed by half at 25 rpm give 0.5 * 0.5 = 0.25; standing wheels make no
            // noise.
            brake = Math.Clamp(pressed, 0, 1) * Math.Clamp((left.WheelCollider.Rpm + right.WheelCollider.Rpm) * 0.5f / 50, 0, 1);
        }
        brakeSound.Sustain(brake * (MathF.Abs(car.speed) < 25 ? 1 : 0)); // only the last metres squeal

        bool isFlat = false;
        Span<float> skid = stackalloc float[skids.Length];
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders)
        {
            isFlat |= wheel.deflated;
            float spins = wheel.connectedAxle is { IsBurningOut.Value: true } ? 0.6f : 0;
            // Only slip beyond what the ground allows is heard: 0.2 above it gives 0.44, and from
            // about 0.45 on it is full.
            float slides = MathF.Abs(car.speed) > 3 && wheel.isGrounded ? Math.Clamp((wheel.totalSlip - wheel.Ground.slip) * 2.2f, 0, 1) : 0;
            // The loudest wheel on a ground counts, so four sliding wheels are no louder than one.
            skid[wheel.groundIndex] = MathF.Max(skid[wheel.groundIndex], MathF.Max(slides, spins));
        }
        // Grounds without a wheel get their 0 as well, which ends a skid once the car has left
        // them. The harder the skid, the deeper it sounds, down to a pitch of 0.8.
        for (int i = 0; i < skids.Length; i++) skids[i].Sustain(skid[i], 1 - 0.2f * skid[i]);
        wheelFlatSound.Sustain(isFlat && car.IsGrounded() ? MathF.Min(MathF.Abs(car.speed) / 30, 1) : 0);
    }
}

namespace Kestrum;

/// <summary>All that one hears of a car besides its engine.</summary>
public sealed partial class Quorv_Audio : Component
{
    const float HardestCrash = 25000; // newton seconds
    const float LoudestWind = 200, LoudestReverse = -40; // km/h
    const float LoudestBump = 0.2f; // of the hardest crash
    const float LoudestRattle = 0.4f, Shoves = 0.3f, ShovesEach = 0.45f; // the last one in seconds

    static readonly Vector3 hood = new(0, 0, 1.5f), tail = new(0, 0, -1.5f);

    [NotAuthored] public int lastGear;
    [NotAuthored] public CarSound turboSound = null!, blowSound = null!, gearboxSound = null!, reverseSound = null!, windSound = null!, nosSound = null!;
    [NotAuthored] public CarSound honkSound = null!, glassSound = null!, rattleSound = null!, bumpSound = null!;
    [NotAuthored] public CarSound[] crashSound = [];

    CarSound[] all = [];
    bool hornIsPressed, hornSounds;
    double shovedAt;
    Gear? lastLever;

    public Quorv_CarController? CarController { get; private set; }

    /// <summary>Somebody leans on the horn.</summary>
    [NotAuthored] public bool Honks { get; set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        Enabled = active;
        if (turboSound == null) Create(car, Quorv_Settings.Instance);
        // Races turn them down; whoever begins anew hears them as they are.
        (turboSound!.maxVolume, reverseSound.maxVolume, brakeSound.maxVolume, windSound.maxVolume) = (0.1f, 0.1f, 0.1f, 0.01f);
        (gearboxSound.maxVolume, nosSound.maxVolume) = (0.5f, 0.85f);
        foreach (CarSound crash in crashSound) crash.maxVolume = 0.25f;
    }

    public void DeflateWheel() => wheelDeflateSound.Once();
    public void InflateWheel() => wheelInflateSound.Once();

    /// <summary>The engine alone falls silent.</summary>
    public void DisableEngineSounds() => CarController?.EngineSounds?.Enabled = false;

    /// <summary>Now, whatever is in the air.</summary>
    public void DisableAllSounds()
    {
        Enabled = false;
        DisableEngineSounds();
        foreach (CarSound sound in all) sound.Stop();
    }

    /// <summary>Something hit the car, that hard.</summary>
    internal void Crash(float impulse)
    {
        float force = MathF.Min(MathF.Abs(impulse) / HardestCrash, 1);
        // A bumper gives way before metal folds.
        if (crashSound.Length > 0 && force >= LoudestBump) crashSound[Math.Min((int)(force * crashSound.Length), crashSound.Length - 1)].Once(force);
        if (!bumpSound.IsPlayingOnce) bumpSound.Once(MathF.Min(MathF.Sqrt(force / LoudestBump), 1)); // signs and fences weigh little
    }

    /// <summary>Bumper on bumper, as long as somebody is pushed along.</summary>
    internal void Shove()
    {
        if (Stage.Clock.Seconds - shovedAt < ShovesEach) return;
        shovedAt = Stage.Clock.Seconds;
        bumpSound.Once(Shoves);
    }

    /// <summary>Loose sheet metal, from 0 to 1.</summary>
    internal void Rattle(float force) => rattleSound.Once(MathF.Min(force, 1) * LoudestRattle);

    /// <summary>Sheet metal goes with a bang, also in the noise of the crash that took it.</summary>
    internal void TearOff()
    {
        rattleSound.Once();
        bumpSound.Once();
    }

    /// <summary>All lamps of one crash are heard as one.</summary>
    internal void ShatterLamp()
    {
        if (!glassSound.IsPlayingOnce) glassSound.Once();
    }

    /// <summary>What lasts for one step only: a frame would miss it, or hear it twice.</summary>
    internal void Step(Quorv_CarController car)
    {
        if (car.Engine is { turboBlowOut: true } && car.Gearbox?.IsInLastGear() == false && !blowSound.IsPlayingOnce) blowSound.Once();
        if (MathF.Abs(car.speed) > 1) Jolts(car); // a car that was just put down makes no noise
    }

    internal void QuorvUpdate(Quorv_CarController car)
    {
        Power(car);
        Brakes(car);
        Tyres(car);
        Rolling(car);
        nosSound.Sustain(car.nosInUse ? 1 : 0);
        windSound.Sustain(MathF.Min(MathF.Abs(car.speed) / LoudestWind, 1));
        Horn(car);
    }

    protected override void OnDisabled()
    {
        foreach (CarSound sound in all) sound.LetGo();
    }

    void Create(Quorv_CarController car, Quorv_Settings settings)
    {
        turboSound = new(this, settings.turboClip, localPosition: hood) { lingers = SlipsAgain };
        blowSound = new(this, settings.blowoutClip, 0.2f, tail);
        gearboxSound = new(this, settings.gearClips);
        reverseSound = new(this, settings.reversingClip);
        windSound = new(this, settings.windClip);
        brakeSound = new(this, settings.brakeClip) { lingers = SlipsAgain };
        nosSound = new(this, settings.NOSClip);
        wheelDeflateSound = new(this, settings.wheelDeflateClip, localPosition: Vector3.UnitZ);
        wheelInflateSound = new(this, settings.wheelInflateClip);
        wheelFlatSound = new(this, settings.wheelFlatClip);
        glassSound = new(this, settings.glassClip);
        rattleSound = new(this, settings.rattleClip);
        bumpSound = new(this, settings.bumpClip);
        honkSound = new(this, settings.honkSound);
        crashSound = [.. settings.crashClips.Select(sound => new CarSound(this, sound))];
        rollSound = new(this, null) { lingers = SlipsAgain };
        skids = [.. car.AllWheelColliders.Select(static wheel => new CarSound(wheel, null) { lingers = SlipsAgain })];
        kerbs = [.. car.AllWheelColliders.Select(wheel => new CarSound(wheel, settings.kerbClip))];
        all = [turboSound, blowSound, gearboxSound, reverseSound, windSound, brakeSound, nosSound, wheelDeflateSound, wheelInflateSound, wheelFlatSound, glassSound, rattleSound, bumpSound, honkSound, rollSound, .. crashSound, .. skids, .. kerbs];
    }

    /// <summary>Whoever presses it with a flat battery is told once.</summary>
    void Horn(Quorv_CarController car)
    {
        bool isPressed = Honks || car.IsPlayers && car.canControl && Quorv_InputManager.Instance.IsHonking;
        if (isPressed && !hornIsPressed) hornSounds = car.Parts?.TryPower() != false;
        hornIsPressed = isPressed;
        honkSound.Sustain(isPressed && hornSounds ? 1 : 0);
    }

    void Power(Quorv_CarController car)
    {
        if (car.Engine is { } engine) turboSound.Sustain(Math.Clamp(engine.turboChargePsi / engine.maxTurboChargePsi, 0, 1));
        Gear? lever = car.Gearbox?.Selector?.Position;
        if (car.currentGear != lastGear || lastLever != null && lever != lastLever) gearboxSound.Once();
        (lastGear, lastLever) = (car.currentGear, lever);
        float backwards = Math.Clamp(car.speed / LoudestReverse, 0, 1);
        reverseSound.Sustain(backwards, 0.8f + 0.2f * backwards);
    }
}

namespace Kestrum.Platform;

/// <summary>
/// Plays all loops of an engine at the same angle of its crankshaft. Between two speeds both are heard, and as their
/// waves stand on top of each other, they sound like one engine.
/// </summary>
sealed class EngineVoice(EngineLoops engine) : Voice
{
    // Also the share of each frame that ends a start with the idling engine.
    const float StartOverlap = 0.25f, StopFade = 0.12f;
    const float ThrottleTime = 0.06f, SpeedTime = 0.03f, EarTime = 0.08f;
    const float Tuned = 1.3f; // revs higher than the one that was recorded
    const float Hammer = 0.08f, HammerLeaves = 0.2f; // seconds from blow to blow; the share of power between them
    const float Hunts = 0.004f; // no engine turns quite evenly
    const int Sides = 4; // on and off the throttle, outside and inside

    readonly float[] weights = new float[engine.Loops.Length * Sides], aims = new float[engine.Loops.Length * Sides];
    readonly double[] angles = new double[Mixer.BlockFrames];
    double cycles = Random.Shared.NextDouble() * 1000; // or two of a kind would sound like one, twice as loud
    float speed = engine.Idle, throttle, inside, running;
    SoundClip? single;
    double singleSeconds;
    float singleShare;
    float limitedFor;

    /// <summary>In turns a minute.</summary>
    public float SpeedAim = engine.Idle;
    public float ThrottleAim;
    public float InsideAim;
    public float PitchAim = 1;

    /// <summary>It may turn no faster, whatever the driver wants.</summary>
    public bool IsLimited;
    public bool Runs { get; private set; }
    public bool IsStarting { get; private set; }

    float Turns => speed * PitchAim * (1 + Hunts * MathF.Sin((float)cycles * 0.1f));

    /// <summary>With the starter, or at once: if it has been running all the while, or has caught.</summary>
    public void Run(bool runs, bool isHeard)
    {
        if (runs == Runs)
        {
            IsStarting &= isHeard;
            return;
        }
        Runs = IsStarting = runs;
        if (runs) (speed, inside) = (SpeedAim, InsideAim);
        single = !isHeard ? null : runs ? InsideAim > 0.5f ? engine.StartInside : engine.StartOutside
            : InsideAim > 0.5f ? engine.StopInside : engine.StopOutside;
        (singleSeconds, singleShare) = (0, 1);
    }

    public override void Skip(int frames)
    {
        float seconds = (float)frames / Mixer.Rate;
        Follow(seconds);
        cycles += Turns / 120 * seconds;
        singleSeconds += seconds;
        if (single != null && singleSeconds >= single.Seconds) single = null;
    }

    protected override void Read(Span<float> left, Span<float> right)
    {
        left.Clear();
        float seconds = (float)left.Length / Mixer.Rate, before = Turns;
        Follow(seconds);
        float turns = before / 120 / Mixer.Rate, growth = (Turns - before) / 120 / Mixer.Rate / left.Length;
        for (int i = 0; i < left.Length; i++, turns += growth) angles[i] = cycles += turns;

        Weigh();
        for (int i = 0; i < weights.Length; i++)
        {
            if (weights[i] + aims[i] > 0) AddLoop(left, engine.Loops[i / Sides], i % Sides, weights[i], aims[i]);
            weights[i] = aims[i];
        }
        AddSingle(left);
        left.CopyTo(right);
    }

    void Follow(float seconds)
    {
        speed = Smooth.Ease(speed, Math.Clamp(SpeedAim, engine.Idle * 0.5f, engine.Limit * Tuned), 1 / SpeedTime, seconds);
        throttle = Smooth.Ease(throttle, ThrottleAim, 1 / ThrottleTime, seconds);
        inside = Smooth.Ease(inside, InsideAim, 1 / EarTime, seconds);
        IsStarting &= single != null && singleSeconds < single.Seconds - StartOverlap;
        limitedFor = IsLimited ? (limitedFor + seconds) % Hammer : 0;
        bool isTurning = Runs && !IsStarting;
        running = Smooth.Towards(running, isTurning ? 1 : 0, seconds / (isTurning ? StartOverlap : StopFade));
    }

    void Weigh()
    {
        Array.Clear(aims);
        EngineLoop[] loops = engine.Loops;
        int upper = 1;
        while (upper < loops.Length - 1 && loops[upper].Rpm < speed) upper++;
        float way = Math.Clamp(MathF.Log(speed / loops[upper - 1].Rpm) / MathF.Log(loops[upper].Rpm / loops[upper - 1].Rpm), 0, 1);
        Weigh(upper - 1, Nearness(1 - way));
        Weigh(upper, Nearness(way));

        static float Nearness(float share) => MathF.Pow(MathF.Sin(MathF.PI / 2 * share), 1.3f);
    }

    void Weigh(int loop, float weight)
    {
        float power = limitedFor > Hammer / 2 ? HammerLeaves : 1;
        float on = weight * running * power * MathF.Sin(MathF.PI / 2 * throttle), off = weight * running * MathF.Cos(MathF.PI / 2 * throttle);
        (aims[loop * Sides], aims[loop * Sides + 1]) = (on * (1 - inside), off * (1 - inside));
        (aims[loop * Sides + 2], aims[loop * Sides + 3]) = (on * inside, off * inside);
    }

    void AddLoop(Span<float> target, EngineLoop loop, int side, float weight, float aim)
    {
        SoundClip clip = side switch { 0 => loop.OnOutside, 1 => loop.OffOutside, 2 => loop.OnInside, _ => loop.OffInside };
        if (clip.Samples is not { } samples) return;
        float step = (aim - weight) / target.Length;
        double size = samples.Frames / (double)loop.Cycles, length = samples.Frames;
        for (int i = 0; i < target.Length; i++, weight += step) target[i] += samples.At(angles[i] * size % length, 0, loops: true) * weight;
    }

    void AddSingle(Span<float> target)
    {
        if (single?.Samples is not { } samples) return;
        double place = singleSeconds * samples.Rate, step = (double)samples.Rate / Mixer.Rate;
        float fade = Runs && !IsStarting ? 1 / (StartOverlap * Mixer.Rate) : 0;
        for (int i = 0; i < target.Length && place < samples.Frames; i++, place += step, singleShare = MathF.Max(singleShare - fade, 0))
            target[i] += samples.At(place, 0, loops: false) * singleShare;
        singleSeconds = place / samples.Rate;
        if (place >= samples.Frames) single = null;
    }
}

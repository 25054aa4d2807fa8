namespace Kestrum;

/// <summary>What comes of Hedda's machine when somebody pulls its lever: it breathes in, hiccups until its pieces hop, and hopes for a cloud.</summary>
public sealed class WeatherNoise : Component, IEveryFrame
{
    const float SecondsOfNoise = 7, TurnsPerSecond = 3.5f, UntilFullTurns = 1.5f;
    const float Hop = 0.07f, HopSeconds = 0.16f, Sway = 5, SwaysPerSecond = 4, Settles = 0.35f, Tremble = 0.5f, TremblesPerSecond = 13;

    /// <summary>As far apart as two pieces are in their swaying, so that they rattle.</summary>
    const float Apart = 1.7f;

    [Handed] readonly IWithPlayer world = null!;

    public PullLever lever = null!;
    public Transform blades = null!;
    public SoundSource noise = null!;

    /// <summary>What the horn gives to the sky, and what escapes elsewhere.</summary>
    public Particles cloud = null!, leak = null!;

    /// <summary>From where one sees all of it: whoever pulls the lever stands too near.</summary>
    public SceneObject view = null!;

    /// <summary>In seconds, as one hears them; each is stronger than the last.</summary>
    public List<float> hiccups = [1.5f, 2.25f, 3.5f];

    /// <summary>Pieces of smoke at the first one.</summary>
    public int puff = 16;

    AssembledProp machine = null!;
    float passed = SecondsOfNoise;

    public void EveryFrame(float seconds)
    {
        if (passed >= SecondsOfNoise) return;
        float before = passed;
        passed += seconds;
        float pace = Math.Clamp(MathF.Min(passed, SecondsOfNoise - passed) / UntilFullTurns, 0, 1);
        blades.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Tau * TurnsPerSecond * pace * seconds);
        for (int i = 0; i < hiccups.Count; i++)
            if (before < hiccups[i] && passed >= hiccups[i])
            {
                cloud.Emit(puff * (i + 1));
                leak.Emit(puff * (i + 1));
            }
        for (int i = 0; i < machine.Parts.Count; i++) Shake(machine.Parts[i], i * Apart, pace);
        if (before < lever.works && passed >= lever.works) Watch(false);
        if (passed >= SecondsOfNoise) cloud.Stop();
    }

    protected override void OnCreated()
    {
        machine = Object.Get<AssembledProp>()!;
        lever.Interacted += _ =>
        {
            passed = 0;
            cloud.Play();
            noise.Play();
            Watch(true);
        };
    }

    protected override void OnDisabled() => Watch(false);

    void Watch(bool on)
    {
        if (on == view.Active || !view.IsAlive()) return;
        view.Active = on;
        if (on)
        {
            WorldState.Block(this, EBlocked.Dialogue);
            world.player?.attention.Take(this, Holds.Everything);
            world.player?.Eyes.LookAway();
            return;
        }
        WorldState.LetGo(this);
        world.player?.attention.GiveBack(this);
    }

    void Shake(PropPartView piece, float phase, float pace)
    {
        if (piece is not { IsInstalled: true, isAssemblingBack: false, installPos: { } place }) return;
        float height = 0, lean = Tremble * pace * MathF.Sin(MathF.Tau * TremblesPerSecond * passed + phase);
        for (int i = 0; i < hiccups.Count; i++)
        {
            float since = passed - hiccups[i], force = (i + 1f) / hiccups.Count;
            if (since < 0) continue;
            if (since < HopSeconds) height += Hop * force * MathF.Sin(MathF.PI * since / HopSeconds);
            lean += Sway * force * MathF.Exp(-since / Settles) * MathF.Sin(MathF.Tau * SwaysPerSecond * since + phase);
        }
        piece.Transform.SetPose(place.Position + height * Vector3.UnitY, place.Rotation * Angles.ToRotation(new Vector3(lean, 0, lean * MathF.Cos(phase))));
    }
}

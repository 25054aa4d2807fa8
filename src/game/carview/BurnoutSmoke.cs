/*
 * Turns the wheels and runs the smoke and glow of a burnout. StartBurningOut does both by itself,
 * for show, until StopBurningOut. Once ListenToBurnout has run, the axles switch the glow on and
 * the effects off as their burnout starts and ends. Both ways share the two lists of particles,
 * which Play fills on first use and colors each time.
 */
namespace Kestrum;

/// <summary>Wheels that spin on the spot, and the smoke of it in the player's color.</summary>
public sealed class BurnoutSmoke(CarView car)
{
    const float DegreesASecond = 900, SmokeColorfulness = 0.75f;
    const string Smoke = "effects/tyre_smoke", Glow = "effects/burnout_glow";

    // Backward and up, as the wheel throws it.
    static readonly Vector3 wayOfSmoke = new(-25, 180, 0);

    readonly List<Particles> burnoutParticles = new(2), burnoutGlowParticles = new(2);
    Routine? burnigOutRoutine;

    /// <summary>For the screen where the player chooses the color of his smoke.</summary>
    public void StartBurningOut()
    {
        PlayBurnoutParticlesNow();
        // Two routines at once would turn the wheels twice as fast.
        burnigOutRoutine?.Stop();
        burnigOutRoutine = car.StartRoutine(SpinWheels());
    }

    public void StopBurningOut()
    {
        burnigOutRoutine?.Stop();
        StopBurnoutParticlesNow();
    }

    public void PlayBurnoutParticlesNow()
    {
        Play(burnoutParticles, Smoke);
        Play(burnoutGlowParticles, Glow);
    }

    public void StopBurnoutParticlesNow()
    {
        foreach (Particles smoke in burnoutParticles) smoke.Stop();
        foreach (Particles glow in burnoutGlowParticles) glow.Stop();
    }

    public void ApplyBurnoutColor(Color color)
    {
        // Smoke is never quite as colorful as paint.
        color = Color.Mix(Color.White, color, SmokeColorfulness);
        if (car.Quorv.Particles is { } wheels) wheels.burnoutColor = color;
        foreach (Particles smoke in burnoutParticles) smoke.Tint = color;
        foreach (Particles glow in burnoutGlowParticles) glow.Tint = color;
    }

    internal void ListenToBurnout()
    {
        if (car.Quorv.AxleManager is not { } manager) return;
        foreach (Quorv_Axle axle in manager.Axles)
        {
            // Removed before it is added, so that a repeated call doesn't leave the handler on an
            // axle twice.
            axle.IsBurningOut.OnChangedFromTo -= OnBurnoutUpdate;
            axle.IsBurningOut.OnChangedFromTo += OnBurnoutUpdate;
        }
    }

    /// <summary>On the road the wheels make their own smoke, of whatever they stand on.</summary>
    void OnBurnoutUpdate(bool from, bool to)
    {
        if (to) Play(burnoutGlowParticles, Glow);
        else StopBurnoutParticlesNow();
    }

    void Play(List<Particles> effects, string template)
    {
        // Spawned once and kept for later plays. While the list is empty, as when no socket was
        // found, each call tries again.
        if (effects.Count == 0)
            foreach (Quorv_WheelCollider wheel in SpinningWheels())
                if (car.socketsMap.GetValueOrDefault(wheel.placeId) is { } socket && car.Stage.Content.Template(template).Spawn<Particles>(socket.Object) is { } made)
                {
                    // Down by the radius of the wheel, to where the tyre meets the ground.
                    made.Transform.SetLocalPose(new Vector3(0, -wheel.WheelCollider.Radius, 0), Angles.ToRotation(wayOfSmoke));
                    effects.Add(made);
                }
        // After spawning, so that new particles get the color too.
        ApplyBurnoutColor(car.Colors.GetBurnoutSmokeColor());
        foreach (Particles effect in effects) effect.Play();
    }

    IEnumerator<Wait> SpinWheels()
    {
        List<Quorv_WheelCollider> wheels = [.. SpinningWheels()];
        while (true)
        {
            // At 60 frames a second this is 900 / 60 = 15 degrees a frame.
            Quaternion turn = Angles.ToRotation(new Vector3(DegreesASecond * car.Stage.Clock.FrameSeconds, 0, 0));
            // The wheels are listed once, but their parts are looked up each frame, so a wheel
            // taken off or swapped meanwhile does no harm.
            foreach (Quorv_WheelCollider wheel in wheels)
                if (car.Assembler?.GetCurrentPart(wheel.placeId) is { Flags.IsInstalled: true } part)
                    part.Transform.LocalRotation *= turn;
            yield return Wait.Frame;
        }
    }

    /// <summary>
    /// OfType drops a side without a collider; without an AxleManager there are no wheels at all.
    /// </summary>
    IEnumerable<Quorv_WheelCollider> SpinningWheels() =>
        car.Quorv.AxleManager?.Axles.Where(static axle => axle.isUsedForBurnOut).SelectMany(static axle => new[] { axle.leftWheelCollider, axle.rightWheelCollider }).OfType<Quorv_WheelCollider>() ?? [];
}

namespace Kestrum;

/// <summary>A mat on the road that throws cars forward, if they come from the right side.</summary>
public sealed class SpeedBooster : Component, ITriggerEnter
{
    const float Glows = 7, Rests = 0.6f, AllBack = 0.01f;

    bool isBusy;
    MaterialChange glow = null!;

    /// <summary>Over its duration the car gets a fiftieth of it in meters a second.</summary>
    public float boostForce = 3000;
    public float boostDuration = 1, maxAllowedAngle = 60;

    /// <summary>How far the view from behind falls back, and how fast, in meters a second.</summary>
    public float targetTPS = 2.5f, fastTransitionSpeed = 6, slowTransitionSpeed = 2;
    public MeshView meshRenderer = null!;
    public Particles? areaParticles;
    public SoundID? sound;

    protected override void OnCreated()
    {
        glow = meshRenderer.Change("booster_glow");
        glow.GlowStrength = Rests;
    }

    public void TriggerEnter(Collider other)
    {
        // Traffic has places to be, but not that soon.
        if (isBusy || other.IsTrigger || other.Object.GetUpwards<Quorv_CarController>() is not { } car || car != Quorv_SceneManager.Instance.activePlayerVehicle) return;
        if (Vector3.Dot(car.Transform.Forward, Transform.Forward) >= MathF.Cos(maxAllowedAngle * MathF.PI / 180)) ApplyBoost(car);
    }

    public void ApplyBoost(Quorv_CarController car) => StartRoutine(Boost(car));

    IEnumerator<Wait> Boost(Quorv_CarController car)
    {
        isBusy = true;
        glow.GlowStrength = Glows;
        areaParticles?.Play();
        if (sound != null) SoundManager.Inst?.PlayAt(sound, Transform.Position);
        Quorv_Camera? camera = Quorv_SceneManager.Instance is { } scene && scene.activePlayerVehicle == car && scene.activePlayerCamera.IsAlive() ? scene.activePlayerCamera : null;
        float initialTPS = camera?.TPSDistance ?? 0, far = initialTPS + targetTPS;
        // Flames and noise are those of nitro; the bottle itself stays as full as it was.
        Quorv_Nos? nos = car.OtherAddonsManager?.Nos;
        (float amount, int charges) = (nos?.amount ?? 0, nos?.nitroCharges ?? 0);
        for (float elapsed = 0; elapsed < boostDuration && car.IsAlive(); elapsed += Stage.Clock.FrameSeconds)
        {
            car.nosInUse = true;
            nos?.amount = 1;
            car.RB.AddForce(car.Transform.Forward * (boostForce * Stage.Clock.FrameSeconds), ForceKind.Acceleration);
            camera?.TPSDistance = Smooth.Towards(camera.TPSDistance, far, fastTransitionSpeed * Stage.Clock.FrameSeconds);
            yield return Wait.Frame;
        }
        if (car.IsAlive()) car.nosInUse = false;
        if (nos.IsAlive())
        {
            (nos.amount, nos.nitroCharges) = (amount, charges);
            nos.TryWriteToData();
        }
        while (camera.IsAlive() && MathF.Abs(camera.TPSDistance - initialTPS) > AllBack && camera.Object.ActiveInTree)
        {
            camera.TPSDistance = Smooth.Towards(camera.TPSDistance, initialTPS, slowTransitionSpeed * Stage.Clock.FrameSeconds);
            yield return Wait.Frame;
        }
        glow.GlowStrength = Rests;
        isBusy = false;
    }
}

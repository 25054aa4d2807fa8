namespace Kestrum;

/// <summary>What comes of Hedda's machine when somebody pulls its lever: noise, a small cloud, and hope.</summary>
public sealed class WeatherNoise : Component, IEveryFrame
{
    const float SecondsOfNoise = 7, TurnsPerSecond = 2.2f;

    public PullLever lever = null!;
    public Transform blades = null!;
    public Particles cloud = null!;
    public SoundSource noise = null!;

    float left;

    public void EveryFrame(float seconds)
    {
        if (left <= 0) return;
        left -= seconds;
        float pace = MathF.Min(left, SecondsOfNoise - left) / 2;
        blades.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Tau * TurnsPerSecond * Math.Clamp(pace, 0.1f, 1) * seconds);
        if (left <= 0) cloud.Stop();
    }

    protected override void OnCreated() => lever.Interacted += _ =>
    {
        left = SecondsOfNoise;
        cloud.Play();
        noise.Play();
    };
}

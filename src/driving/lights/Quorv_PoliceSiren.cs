namespace Kestrum;

/// <summary>Red and blue lights that flash by turns, a second each.</summary>
public sealed class Quorv_PoliceSiren : Component, IEveryFrame
{
    public enum SirenMode { Off, On }

    const int TicksPerSecond = 20, TicksPerFlash = 3;
    const string RedGlass = "siren red", BlueGlass = "siren blue";
    const float Dazzle = 5;
    const float Rises = 50, Falls = 10; // a second

    [MainField] public SirenMode sirenMode;
    public Lamp[] redLights = [], blueLights = [];

    /// <summary>Its red and blue glass glow with the lamps inside.</summary>
    public MeshView? housing;

    /// <summary>Heard while it is on.</summary>
    public SoundSource? sound;

    /// <summary>Of a lamp at its height.</summary>
    public float brightness = 25;

    float red, blue;

    public void SetSiren(bool state) => sirenMode = state ? SirenMode.On : SirenMode.Off;

    public void EveryFrame(float seconds)
    {
        double now = Stage.Clock.Seconds;
        bool isOn = sirenMode == SirenMode.On, isRedsTurn = (long)now % 2 == 0;
        bool flashes = isOn && (long)(now * TicksPerSecond) % TicksPerFlash == 0;
        red = Follow(red, flashes && isRedsTurn, isOn, seconds);
        if (!flashes || !isRedsTurn) blue = Follow(blue, flashes, isOn, seconds); // red's flash leaves its last glimmer alone
        Shine(redLights, red, RedGlass);
        Shine(blueLights, blue, BlueGlass);
        if (sound == null || sound.IsPlaying == isOn) return;
        if (isOn) sound.Play();
        else sound.Stop();
    }

    static float Follow(float light, bool flashes, bool isOn, float seconds) =>
        float.Lerp(light, flashes ? 1 : 0, Math.Clamp(seconds * (flashes || !isOn ? Rises : Falls), 0, 1));

    void Shine(Lamp[] lamps, float share, string glass)
    {
        if (housing != null && lamps.Length > 0)
        {
            MaterialChange change = housing.Change(glass);
            (change.Glow, change.GlowStrength) = (lamps[0].Color, share * Dazzle);
        }
        foreach (Lamp lamp in lamps)
        {
            lamp.Brightness = share * brightness;
            if (lamp.Object.Get<LensFlare>() is { } flare) flare.Brightness = share;
        }
    }
}

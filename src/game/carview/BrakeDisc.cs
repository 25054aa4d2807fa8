namespace Kestrum;

/// <summary>Gets hot when it stops a car, and glows when it has done so once too often.</summary>
public sealed class BrakeDisc
{
    // In kilojoules: an everyday stop from 100 km/h leaves 100 in each disc.
    const float GlowsFrom = 130, GlowsFully = 360, Most = 420;

    /// <summary>The share of its heat that it gives away in a second, standing and for each km/h of wind.</summary>
    const float Cooling = 0.035f, CoolingByWind = 0.0008f;

    float heat;

    /// <summary>0 to 1.</summary>
    public float Glow => Math.Clamp((heat - GlowsFrom) / (GlowsFully - GlowsFrom), 0, 1);

    public void Brake(float torque, float rpm, float speed, float seconds)
    {
        heat += torque * MathF.Abs(rpm) * (MathF.PI / 30) / 1000 * seconds;
        heat = MathF.Min(heat - heat * MathF.Min((Cooling + MathF.Abs(speed) * CoolingByWind) * seconds, 1), Most);
    }
}

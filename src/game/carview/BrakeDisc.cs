namespace Kestrum;

/// <summary>Gets hot when it stops a car, and glows when it has done so once too often.</summary>
public sealed class BrakeDisc
{
    // In kilojoules: an everyday stop from 100 km/h leaves 100 in each disc.
    const float GlowsFrom = 130, GlowsFully = 360, Most = 420;

    /// <summary>The share of its heat that it gives away in a second, standing and for each km/h of wind.</summary>
    const float Cooling = 0.035f, CoolingByWind = 0.0008f;

    const float BurnoutHeats = 0.125f, HottestBurnout = 2.5f; // a second

    float heat, burnoutHeat;

    /// <summary>0 to 1.</summary>
    public float Glow => Math.Clamp((heat - GlowsFrom) / (GlowsFully - GlowsFrom), 0, 1);

    /// <summary>0 to 2.5, as one sees it: the first warmth shows most.</summary>
    public float BurnoutGlow => MathF.Pow(burnoutHeat * 3, 1 / 2.2f);

    /// <summary>Wheels that spin on the spot heat their discs, however little they are braked.</summary>
    public void BurnOut(bool spins, float seconds) =>
        burnoutHeat = Math.Clamp(burnoutHeat + (spins ? BurnoutHeats : -BurnoutHeats) * seconds, 0, HottestBurnout);

    public void Brake(float torque, float rpm, float speed, float seconds)
    {
        heat += torque * MathF.Abs(rpm) * (MathF.PI / 30) / 1000 * seconds;
        heat = MathF.Min(heat - heat * MathF.Min((Cooling + MathF.Abs(speed) * CoolingByWind) * seconds, 1), Most);
    }
}

/*
 * Makes brake discs glow by the heat that a BrakeDisc keeps for each wheel. FindRotors pairs
 * wheels with the meshes of their hubs and starts all discs cold; GlowBrakes then needs those
 * pairs, heats or cools each disc by the seconds passed and sets its look.
 */
namespace Kestrum;

/// <summary>Brake discs glow when they are hot.</summary>
public sealed class BrakeGlow(CarView car)
{
    const string Disc = "disc_steel";
    const float BrightestGlow = 3.5f;

    static readonly Color rotorGlowColor = new(1, 0.16f, 0.02f);

    readonly List<(Quorv_WheelCollider Wheel, BrakeDisc Heat, MaterialChange Look)> rotors = new(4);

    internal void FindRotors()
    {
        rotors.Clear();
        // A placeId ending in "fl" looks for "hub fl"; wheels without such a mesh are left out.
        foreach (Quorv_WheelCollider wheel in car.Quorv.AllWheelColliders)
            if (car.Assembler!.GetCurrentPart($"hub {wheel.placeId[^2..]}")?.Object.Get<MeshView>() is { } view)
                rotors.Add((wheel, new BrakeDisc(), view.Change(Disc)));
    }

    internal void GlowBrakes(float seconds)
    {
        foreach ((Quorv_WheelCollider wheel, BrakeDisc disc, MaterialChange look) in rotors)
        {
            disc.Brake(car.IsDriving ? wheel.WheelCollider.BrakeTorque : 0, wheel.WheelCollider.Rpm, car.State.speed, seconds);
            disc.BurnOut(wheel.connectedAxle is { IsBurningOut.Value: true }, seconds);
            // Squared, so a Glow of 0.5 gives 0.25 * 3.5 = 0.875.
            float glow = MathF.Max(disc.Glow * disc.Glow * BrightestGlow, disc.BurnoutGlow);
            look.Glow = glow > 0 ? rotorGlowColor : null;
            look.GlowStrength = glow > 0 ? glow : null;
        }
    }
}

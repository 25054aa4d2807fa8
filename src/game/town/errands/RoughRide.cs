namespace Kestrum;

/// <summary>What shakes a trunk without any blow: rough ground at speed, kerbs, and tyres that slide. Whoever drives gently on a road feels none of it.</summary>
public sealed class RoughRide
{
    const float Roughness = 60; // km/h too much, for a second: one bump
    const float Slides = 0.6f, SlidesFrom = 25; // seconds, km/h
    const float Jolt = 1.4f, JoltsFrom = 30; // of its share of the car's weight, km/h

    float rough, slid;

    public void Forget() => (rough, slid) = (0, 0);

    /// <returns>True for each bump.</returns>
    public bool Feel(Quorv_CarController car, float seconds)
    {
        float speed = MathF.Abs(car.speed), share = car.RB.Mass * 9.81f / 4, tooFast = 0;
        bool slides = false, jolts = false;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders)
        {
            if (!wheel.isGrounded) continue;
            if (wheel.Ground.roughFrom > 0) tooFast += MathF.Max(speed - wheel.Ground.roughFrom, 0) / 4;
            slides |= wheel.isSkidding;
            jolts |= wheel.bumpForce > Jolt * share;
        }
        rough += tooFast / Roughness * seconds;
        slid = slides && speed > SlidesFrom ? slid + seconds : 0;
        if (rough < 1 && slid < Slides && !(jolts && speed > JoltsFrom)) return false;
        if (rough >= 1) rough--;
        slid = 0;
        return true;
    }
}

namespace Kestrum;

/// <summary>How far the wheels follow the hands: less at speed and while they slide, but always as far as it takes to catch a slide.</summary>
public sealed partial class Quorv_Input
{
    const float Walks = 5; // km/h

    void Steer(Quorv_CarController car)
    {
        if (counterSteering && (!overrideInternalInputs || steersByFeel))
        {
            SteerByFeel(car);
            return;
        }
        if (counterSteering) SteerAgainstSlide(car);
        if (steeringLimiter)
        {
            if (MathF.Abs(car.speed) < Walks) return;
            LimitSteering(car);
        }
        float share = MathF.Max(steeringCurve.Evaluate(MathF.Abs(car.speed)), ShareThatCatches(car));
        steerInput = Math.Clamp(steerInput * share, -1, 1);
    }

    void SteerAgainstSlide(Quorv_CarController car)
    {
        float slip = car.FrontAxle is { leftWheelCollider: { } left, rightWheelCollider: { } right }
            ? (left.wheelSlipAmountSideways + right.wheelSlipAmountSideways) / 2
            : 0;
        steerInputCounter = Math.Clamp(slip * counterSteerFactor, -1, 1);
        steerInput += steerInputCounter * (1 - MathF.Abs(steerInput));
    }

    /// <summary>The more the tyres slide, the less one can steer further out of the slide; at last they turn into it by themselves.</summary>
    void LimitSteering(Quorv_CarController car)
    {
        float slip = 0;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) slip += wheel.wheelSlipAmountSideways / car.AllWheelColliders.Count;
        float most = Math.Clamp(1 - MathF.Abs(slip), -1, 1), into = slip >= 0 ? 1 : -1;
        steerInput = most > 0 ? into * MathF.Max(into * steerInput, -most) : into * -most;
    }

    /// <summary>Who steers into a slide can point the wheels where the car goes. With less, nobody could catch it at speed.</summary>
    float ShareThatCatches(Quorv_CarController car)
    {
        if (car.FrontAxle is not { } front || car.speed < Walks) return 0;
        Vector3 way = car.Transform.DirectionToLocal(car.RB.Velocity);
        float slide = MathF.Atan2(way.X, way.Z) * (180 / MathF.PI) / front.maxSteerAngle;
        return steerInput * slide > 0 ? MathF.Min(MathF.Abs(slide), 1) : 0;
    }
}

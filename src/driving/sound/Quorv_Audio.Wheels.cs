namespace Kestrum;

/// <summary>Brakes and tyres.</summary>
public sealed partial class Quorv_Audio
{
    const float LoudestSqueal = 50; // turns a minute
    const float DiscCalms = 3; // a second
    const float LoudestRub = 15; // km/h
    const float SlipsAgain = 0.3f; // seconds
    const float Burnout = 0.2f;
    const float LoudestFlat = 1000; // turns of the engine a minute
    const float LeastJolt = 400, HardestJolt = 3500; // newtons more than a step before: a seam in the road, a high kerb

    [NotAuthored] public CarSound brakeSound = null!, wheelDeflateSound = null!, wheelInflateSound = null!, wheelFlatSound = null!;

    const float LoudestRoll = 120, SlowestRoll = 4; // km/h

    CarSound rollSound = null!;
    CarSound[] skids = [], kerbs = []; // one for each wheel
    float squeal;
    double rolledOn = double.NegativeInfinity;

    void Jolts(Quorv_CarController car)
    {
        for (int i = 0; i < kerbs.Length; i++)
        {
            float jolt = (car.AllWheelColliders[i].bumpForce - LeastJolt) / (HardestJolt - LeastJolt);
            if (jolt > 0 && !kerbs[i].IsPlayingOnce) kerbs[i].Once(MathF.Min(jolt, 1));
        }
    }

    void Brakes(Quorv_CarController car)
    {
        float pull = 0;
        if (car.FrontAxle is { leftWheelCollider.WheelCollider: { } left, rightWheelCollider.WheelCollider: { } right } front)
        {
            float pressed = (left.BrakeTorque + right.BrakeTorque) / (2 * MathF.Max(front.maxBrakeTorque, 1));
            pull = Math.Clamp(pressed, 0, 1) * Math.Clamp((left.Rpm + right.Rpm) * 0.5f / LoudestSqueal, 0, 1);
        }
        // The disc rings on while the wheels are let go for a moment to roll.
        squeal = MathF.Max(pull, squeal - Stage.Clock.FrameSeconds * DiscCalms);
        brakeSound.Sustain(squeal);
    }

    /// <summary>All four are heard as one, on the ground of the first that touches any.</summary>
    void Rolling(Quorv_CarController car)
    {
        float speed = MathF.Abs(car.speed), share = 0;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders)
            if (wheel.isGrounded)
            {
                RollOn(wheel.Ground.rollSound);
                share = speed > SlowestRoll ? MathF.Min(speed / LoudestRoll, 1) : 0;
                break;
            }
        rollSound.Sustain(share, 0.75f + 0.5f * share);
    }

    /// <summary>Along the edge of a road the ground changes with every stone; one would hear it stutter.</summary>
    void RollOn(SoundID? ground)
    {
        double now = Stage.Clock.Seconds;
        if (ground == rollSound.Sound) rolledOn = now;
        else if (now - rolledOn > SlipsAgain) rollSound.Sound = ground;
    }

    void Tyres(Quorv_CarController car)
    {
        bool isFlat = false;
        for (int i = 0; i < skids.Length; i++)
        {
            Quorv_WheelCollider wheel = car.AllWheelColliders[i];
            isFlat |= wheel.deflated;
            GroundMaterialFrictions ground = wheel.Ground;
            // However much of its way it slips, at a crawl no tyre screams.
            float rubs = Math.Clamp(MathF.Max(MathF.Abs(car.speed), MathF.Abs(car.wheelRPM2Speed)) / LoudestRub, 0, 1);
            float slides = MathF.Abs(car.speed) > 0.1f ? rubs * ground.volume * Math.Clamp(wheel.totalSlip - ground.slip, 0, 1)
                : wheel.connectedAxle is { IsBurningOut.Value: true } ? Burnout : 0;
            skids[i].Sound = ground.groundSound;
            skids[i].Sustain(slides, 1 - 0.2f * slides);
        }
        wheelFlatSound.Sustain(isFlat && car.IsGrounded() ? MathF.Min(MathF.Abs(car.tractionWheelRPM2EngineRPM) / LoudestFlat, 1) : 0);
    }
}

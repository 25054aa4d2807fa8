namespace Kestrum;

/// <summary>
/// The player's hands know what the tires can do: a key held down is the sharpest bend there is, one let go straightens the car,
/// and after a pull at the handbrake the tail hangs out for as long as he stays on the gas and in the bend.
/// </summary>
public sealed partial class Quorv_Input
{
    const float Degrees = 180 / MathF.PI, Gravity = 9.81f;
    const float Pulled = 0.2f, Turned = 0.3f;
    const float Firm = 0.9f; // on looser ground gas alone brings the tail round
    const float Wheelbase = 2.6f, Understeer = 1.5f;
    const float MostKept = 0.3f; // of slip; who slides further pays for it
    const float MostTurn = 1.15f;

    SteeringFeel? feel;
    bool steersByFeel;

    /// <summary>Which way he drifts: 1 through a right bend, -1 through a left one.</summary>
    [NotAuthored] public int Drifts { get; private set; }

    SteeringFeel Feel => feel ??= Stage.Content.Asset<SteeringFeel>(SteeringFeel.File);
    float Clings => 1 + Feel.clings;
    bool IsOnGas => throttleInput > Pulled;
    bool PullsHandbrake => handbrakeInput > Pulled;

    /// <summary>How far the player has to turn the wheel for a bend, which is one over its radius.</summary>
    public float WishFor(Quorv_CarController car, float bend)
    {
        if (car.FrontAxle is not { leftWheelCollider: { } wheel } front) return 0;
        float kmh = MathF.Abs(car.speed), pace = kmh / 3.6f, byAngle = MathF.Atan(Wheelbase * bend) * Degrees * Understeer / (front.maxSteerAngle * steeringCurve.Evaluate(kmh));
        float byFeel = pace * pace * bend / MathF.Max(HoldOf(wheel) * Clings * ShareOfHold(wheel, pace), 0.1f);
        return Math.Clamp(counterSteering ? float.Lerp(byAngle, byFeel, ShareOfFeel(car.speed)) : byAngle, -1, 1);
    }

    /// <summary>How fast it gets round a bend of this radius with the player at the wheel, in m/s.</summary>
    public float FastestIn(Quorv_CarController car, float radius) =>
        car.FrontAxle is { leftWheelCollider: { } wheel } ? MathF.Sqrt(HoldOf(wheel) * (counterSteering ? Clings : 1) * radius) : 0;

    void SteerByFeel(Quorv_CarController car)
    {
        float wish = steerInput, share = ShareOfFeel(car.speed);
        steerInput = wish * steeringCurve.Evaluate(MathF.Abs(car.speed));
        if (share == 0 || car.FrontAxle is not { leftWheelCollider: { } wheel } front)
        {
            Drifts = 0;
            return;
        }
        Vector3 way = car.Transform.DirectionToLocal(car.RB.Velocity);
        float turning = Vector3.Dot(car.RB.TurningVelocity, car.Transform.Up), ahead = car.Transform.PointToLocal(wheel.Transform.Position).Z;
        float runs = MathF.Atan2(way.X + turning * ahead, way.Z) * Degrees, holds = MathF.Atan(wheel.sidewaysFrictionCurve.ExtremumSlip) * Degrees;
        // Nobody who drives straight on wants to see the wheel turn by itself: on a bank the car would follow it downhill.
        float straight = Math.Clamp(1 - MathF.Abs(wish) / Turned, 0, 1);
        runs = MathF.CopySign(MathF.Max(MathF.Abs(runs) - Feel.ignores * straight, 0), runs);
        float byFeel = (runs * Feel.follows + wish * holds * Feel.uses * ShareOfHold(wheel, way.Z)) / front.maxSteerAngle;
        steerInput = Math.Clamp(float.Lerp(steerInput, byFeel, share), -1, 1);
        Swing(car, wish, share, way, turning, wheel);
        HoldOnBank(car, straight * share);
    }

    /// <summary>Hands on a real wheel would lean it against the slope without a thought.</summary>
    void HoldOnBank(Quorv_CarController car, float share)
    {
        Vector3 ground = Vector3.Zero;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) ground += wheel.wheelHit?.Normal ?? Vector3.Zero;
        if (share == 0 || ground.Y <= 0 || car.IsOnWall) return;
        Vector3 aside = Vector3.Cross(ground / ground.Length(), car.Transform.Forward);
        float steep = MathF.Abs(aside.Y);
        float holds = Math.Clamp((Feel.banks.Y - steep) / (Feel.banks.Y - Feel.banks.X), 0, 1);
        car.RB.AddForce(aside * (Gravity * aside.Y * holds * share), ForceKind.Acceleration);
    }

    /// <summary>Quick hands on wheel, gas and brake could do the same with the tires alone; fingers on keys cannot.</summary>
    void Swing(Quorv_CarController car, float wish, float share, Vector3 way, float turning, Quorv_WheelCollider wheel)
    {
        float slide = -MathF.Atan2(way.X, way.Z) * Degrees;
        float hangs = ChooseSlide(car.speed, wish, slide, wheel.Ground.sidewaysStiffness);
        if (!car.IsGrounded() || car.Transform.Up.Y < 0.5f) return;

        float wished = wish * MathF.Min(HoldOf(wheel) * (Drifts == 0 ? Clings : 1) / MathF.Max(way.Z, 1), MostTurnOn(wheel));
        if (hangs != 0) wished += (hangs - slide) / Degrees * Feel.swings;
        float cares = 1 - Math.Clamp((MathF.Abs(slide) - Feel.lost.X) / (Feel.lost.Y - Feel.lost.X), 0, 1);
        car.RB.AddTorque(car.Transform.Up * ((wished - turning) * Feel.calms * cares * share), ForceKind.Acceleration);
        if (Drifts == 0) HoldBend(car, turning, cares * share);
        // Tires that slide across would eat all of a small engine's power.
        if (Drifts != 0 && IsOnGas && car.RB.Velocity.LengthSquared() > 1) car.RB.AddForce(Vector3.Normalize(car.RB.Velocity) * (Feel.carries * MathF.Sin(MathF.Min(MathF.Abs(slide), 60) / Degrees)), ForceKind.Acceleration);
    }

    /// <summary>Across its way and along it, so that the pull into the bend slows nobody down.</summary>
    void HoldBend(Quorv_CarController car, float turning, float share)
    {
        Vector3 velocity = car.RB.Velocity;
        float speed = velocity.Length(), slip = 0;
        if (speed < 1) return;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) slip += MathF.Abs(wheel.wheelSlipAmountSideways) / car.AllWheelColliders.Count;
        Vector3 way = velocity / speed;
        float pull = turning * speed;
        car.RB.AddForce((Vector3.Cross(car.Transform.Up, way) * (pull * (1 - 1 / Clings)) + way * (MathF.Abs(pull) / Clings * MathF.Min(slip, MostKept) * float.Lerp(Feel.keeps, Feel.keepsOnGas, throttleInput))) * share, ForceKind.Acceleration);
    }

    /// <summary>How far the tail shall hang out, in degrees; above 0 through right bends.</summary>
    float ChooseSlide(float kmh, float wish, float slide, float firmness)
    {
        bool staysIn = wish * Drifts > 0 && (IsOnGas || PullsHandbrake);
        if (PullsHandbrake && MathF.Abs(wish) > Turned && kmh > Feel.driftsFrom) (Drifts, staysIn) = (MathF.Sign(wish), true);
        else if (!staysIn && slide * Drifts < Feel.driftEnds || kmh < Feel.driftsFrom * 0.7f) Drifts = 0;

        float loose = IsOnGas || PullsHandbrake ? MathF.Max(Firm - firmness, 0) * Feel.looseDrift : 0;
        return wish * (Drifts != 0 && staysIn ? Feel.drift + loose : loose);
    }

    float ShareOfFeel(float kmh) => Math.Clamp((kmh - Feel.feels.X) / (Feel.feels.Y - Feel.feels.X), 0, 1);

    /// <summary>What a whole turn of the wheel asks of the tires at this pace, in m/s: slowly, all of it would throw the car round.</summary>
    float ShareOfHold(Quorv_WheelCollider wheel, float pace) => Math.Clamp(pace * MostTurnOn(wheel) / (HoldOf(wheel) * Clings), 0, 1);

    /// <summary>In radians a second; a car that turns faster spins.</summary>
    static float MostTurnOn(Quorv_WheelCollider wheel) => MostTurn * MathF.Sqrt(wheel.Ground.sidewaysStiffness);

    /// <summary>How hard the tires pull the car into a bend, in m/s².</summary>
    static float HoldOf(Quorv_WheelCollider wheel) => Gravity * wheel.Ground.sidewaysStiffness * wheel.tyreGrip * 0.9f;
}

namespace Kestrum;

/// <summary>Where the weight sits, how the air presses the car down, and what puts it back on its wheels.</summary>
public sealed class Quorv_AeroDynamics : Component
{
    const float LiftToTurn = 3;
    const float StandsStill = 5; // km/h

    /// <summary>Marks the centre of mass.</summary>
    public SceneObject? COM;

    /// <summary>Newtons for each km/h.</summary>
    public float downForce = 10;

    public bool autoReset = true;
    public float autoResetTime = 3;
    [NotAuthored] public float autoResetTimer;

    public Quorv_CarController? CarController { get; private set; }

    public void Init(Quorv_CarController car, bool active)
    {
        CarController = car;
        if (COM != null) car.RB.CenterOfMass = car.Transform.PointToLocal(COM.Transform.Position);
        autoResetTimer = 0;
        Enabled = active;
    }

    internal void Step(Quorv_CarController car, float seconds)
    {
        if (car.IsGrounded()) car.RB.AddForce(-car.Transform.Up * (downForce * MathF.Abs(car.speed)));
        if (autoReset) CheckUpsideDown(car, seconds);
    }

    void CheckUpsideDown(Quorv_CarController car, float seconds)
    {
        if (MathF.Abs(car.speed) >= StandsStill || car.RB.Motion != Motion.Dynamic) return;
        Vector3 angles = car.Transform.WorldAngles;
        if (angles.Z is <= 80 or >= 280 || (autoResetTimer += seconds) <= autoResetTime) return;

        autoResetTimer = 0;
        car.Transform.SetPose(car.Transform.Position + Vector3.UnitY * LiftToTurn, Angles.ToRotation(new Vector3(0, angles.Y, 0)));
    }
}

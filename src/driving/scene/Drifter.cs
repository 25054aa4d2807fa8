namespace Kestrum;

/// <summary>Slides round and round where its car began, with all that a car can show at once.</summary>
public sealed class Drifter : Component, IEveryFrame
{
    const float Round = 4, Flick = 0.6f, Nitro = 1.5f; // seconds
    const float Fastest = 42; // km/h

    /// <summary>1 turns to the right.</summary>
    [MainField] public float turn = 1;

    /// <summary>Farther away from where it began, in metres, it steers back.</summary>
    public float roams = 12;

    readonly Quorv_Inputs wishes = new();
    Quorv_CarController car = null!;
    Vector3 home;
    float time;

    protected override void OnStarted()
    {
        car = Object.Get<Quorv_CarController>()!;
        home = Transform.Position;
        car.Inputs!.OverrideInputs(wishes);
        car.SetEngine(true);
        car.OtherAddonsManager?.Nos?.InitAI(car, active: true);
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders) wheel.driftMode = true;
        car.LightsFlags.lowBeamHeadlights = car.LightsFlags.highBeamHeadlights = car.LightsFlags.indicatorsAll = true;
    }

    public void EveryFrame(float seconds)
    {
        time = (time + seconds) % Round;
        Vector3 back = Transform.PointToLocal(home);
        bool isFar = back.Length() > roams;
        wishes.throttleInput = car.speed < Fastest ? 1 : 0;
        wishes.steerInput = isFar && MathF.Abs(back.X) > 2 ? MathF.Sign(back.X) : turn;
        wishes.handbrakeInput = time < Flick && !isFar ? 1 : 0;
        wishes.nosInput = time > Round - Nitro ? 1 : 0;
    }
}

namespace Kestrum;

/// <summary>What the player's car and those of his rivals have in common when they race.</summary>
public abstract class BaseRaceCar : Component, IRaceCar
{
    static readonly Vector3 usualHead = new(0, 0.6f, 2.1f);

    Quorv_CarController? car;

    /// <summary>The tip of the car; without one it is where most have theirs.</summary>
    public Transform? headPointTr;

    public abstract string ID { get; }
    [NotAuthored] public virtual string racerName { get; set; } = "";
    [NotAuthored] public Sprite? avatar { get; set; }
    public Vector3 headPoint => headPointTr?.Position ?? Transform.PointToWorld(usualHead);
    public Vector3 position => Transform.Position;
    public RacerData RaceData { get; } = new();
    public Quorv_CarController quorv => car ??= Object.Get<Quorv_CarController>()!;
    [NotAuthored] public DragRaceCarController? dragRaceCarController { get; set; }

    public void AllowClutch(bool allow) => quorv.Clutch?.Enabled = allow;
    public virtual void EngineOn() => quorv.SetEngine(true);
    public virtual void EngineOff() => quorv.SetEngine(false);

    public void WarpTo(Vector3 pos, Quaternion rotation)
    {
        Quorv.Transport(quorv, pos, rotation);
        quorv.Damage?.MakeFit();
        // After the first wall of a night nobody would see the second.
        foreach (Quorv_Light light in quorv.Lights?.Lights ?? []) light.IsBroken = false;
    }

    public abstract void OffOnFinish();
}

namespace Kestrum;

/// <summary>Whoever takes part in a race, be it the player or a rival.</summary>
public interface IRaceCar
{
    string ID { get; }
    string racerName { get; set; }
    Sprite? avatar { get; set; }

    /// <summary>The tip of the car, which crosses lines first.</summary>
    Vector3 headPoint { get; }
    Vector3 position { get; }
    RacerData RaceData { get; }
    Quorv_CarController quorv { get; }
    DragRaceCarController? dragRaceCarController { get; set; }

    void AllowClutch(bool allow);
    void WarpTo(Vector3 pos, Quaternion rotation);
    void EngineOn();
    void EngineOff();

    /// <summary>He has arrived and comes to rest.</summary>
    void OffOnFinish();
}

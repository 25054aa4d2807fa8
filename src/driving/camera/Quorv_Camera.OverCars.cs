namespace Kestrum;

/// <summary>Whoever stands or drives between the camera and its car would fill the picture with his roof.</summary>
public sealed partial class Quorv_Camera
{
    const float ClearsRoofsBy = 1.3f, RisesOverCarsIn = 0.22f; // metres, seconds
    static readonly Bounds otherCar = new(new Vector3(-1.3f, -1, -2.9f), new Vector3(1.3f, 2, 2.9f)); // with some room, since it rises only as they come

    float overCars, overCarsVelocity;

    /// <summary>In metres, as far as it has risen by now.</summary>
    float OverCars(Quorv_CarController car, Vector3 place, float seconds) =>
        overCars = Smooth.Damp(overCars, IsCarBetween(car, place) ? ClearsRoofsBy : 0, ref overCarsVelocity, RisesOverCarsIn, seconds);

    bool IsCarBetween(Quorv_CarController car, Vector3 place)
    {
        Vector3 middle = cameraTarget.Middle;
        foreach (Quorv_CarController other in Quorv_SceneManager.Instance.allVehicles)
        {
            if (other == car || !other.IsAlive() || !other.Object.ActiveInTree) continue;
            Vector3 eye = other.Transform.PointToLocal(place) with { Y = 0 }, way = (other.Transform.PointToLocal(middle) with { Y = 0 }) - eye;
            // What stands beside the car itself hides nothing.
            if (otherCar.IsOn(eye, way, out float share) && share < 0.6f) return true;
        }
        return false;
    }
}

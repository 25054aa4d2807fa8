/*
 * Passes requests from the rest of the game on to the car, the scene manager or the mobile inputs,
 * and keeps no state of its own. Only spawning has steps that depend on each other: the template
 * is checked, a car made from it, placed and switched on, and then control, the player's
 * registration and the engine follow. The other methods hand their arguments on unchanged.
 */
namespace Kestrum;

/// <summary>All that others want of cars, in one place.</summary>
public static class Quorv
{
    public static Quorv_CarController SpawnVehicle(Template vehicle, Vector3 position, Quaternion rotation, bool registerAsPlayerVehicle, bool isControllable, bool isEngineRunning)
    {
        // Asked of the template before anything is spawned, so a wrong one leaves no copy behind.
        if (vehicle.Root.Get<Quorv_CarController>() == null) throw new ArgumentException($"'{vehicle.Path}' cannot drive: it has no {nameof(Quorv_CarController)}");
        var car = vehicle.Spawn<Quorv_CarController>()!;
        car.Transform.SetPose(position, rotation);
        car.Object.Active = true;
        car.SetCanControl(isControllable);
        if (registerAsPlayerVehicle) Quorv_SceneManager.Instance.RegisterPlayer(car);
        // Comes last because it reaches the engine only through the field that Init fills; a car
        // not yet set up ignores it without a word.
        car.SetEngine(isEngineRunning);
        return car;
    }

    public static void RegisterPlayerVehicle(Quorv_CarController vehicle, bool isControllable) =>
        Quorv_SceneManager.Instance.RegisterPlayer(vehicle, isControllable);

    public static void RegisterPlayerVehicle(Quorv_CarController vehicle, bool isControllable, bool engineState) =>
        Quorv_SceneManager.Instance.RegisterPlayer(vehicle, isControllable, engineState);

    public static void DeRegisterPlayerVehicle() => Quorv_SceneManager.Instance.DeRegisterPlayer();
    /// <summary>
    /// Sets the car's flag and nothing else: a running engine runs on.
    /// </summary>
    public static void SetControl(Quorv_CarController vehicle, bool isControllable) => vehicle.SetCanControl(isControllable);
    public static void SetEngine(Quorv_CarController vehicle, bool engineState) => vehicle.SetEngine(engineState);
    public static void SetMobileController(Quorv_Settings.MobileController mobileController) => Quorv_MobileInputs.Way = mobileController;

    public static void SetBehavior(int behaviorIndex)
    {
        Quorv_SceneManager.SetBehavior(behaviorIndex);
        Stage.Current.Log.Info($"Behavior has been changed to {behaviorIndex}");
    }

    public static void Transport(Quorv_CarController vehicle, Vector3 position, Quaternion rotation) =>
        Quorv_SceneManager.Instance.Transport(vehicle, position, rotation);

    public static void PutDown(Quorv_CarController vehicle, Vector3 position, Quaternion rotation) =>
        Quorv_SceneManager.Instance.PutDown(vehicle, position, rotation);
}

namespace Kestrum;

/// <summary>All that others may do with a car, at the press of a button.</summary>
public sealed class Quorv_UI_APITest : Component
{
    [MainField] public Template spawnableVehicle = null!;
    [NotAuthored] public Quorv_CarController? spawnedVehicle;

    Quorv_CarController? before;

    /// <summary>Where the camera is, with its engine off.</summary>
    public void SpawnVehicle()
    {
        if (Stage.Drawing.Camera is not { } camera) return;
        spawnedVehicle = Quorv.SpawnVehicle(spawnableVehicle, camera.Transform.Position, camera.Transform.Rotation,
            registerAsPlayerVehicle: false, isControllable: false, isEngineRunning: false);
    }

    /// <summary>Puts the player into it, and back into the car he came from.</summary>
    public void Register(bool state)
    {
        if (!spawnedVehicle.IsAlive()) return;
        if (state)
        {
            before = Quorv_SceneManager.Instance.activePlayerVehicle;
            before?.SetCanControl(false);
            Quorv.RegisterPlayerVehicle(spawnedVehicle, isControllable: false);
            return;
        }
        Quorv.DeRegisterPlayerVehicle();
        if (before.IsAlive()) Quorv.RegisterPlayerVehicle(before, isControllable: true);
    }

    public void SetCanControl(bool state)
    {
        if (spawnedVehicle.IsAlive()) Quorv.SetControl(spawnedVehicle, state);
    }

    public void SetEngine(bool state)
    {
        if (spawnedVehicle.IsAlive()) Quorv.SetEngine(spawnedVehicle, state);
    }
}

namespace Kestrum;

/// <summary>Sends every car that drives into it somewhere else.</summary>
public sealed class Quorv_Teleporter : Component, ITriggerEnter
{
    [MainField] public SceneObject spawnPoint = null!;

    public void TriggerEnter(Collider other)
    {
        if (!other.IsTrigger && other.Object.GetUpwards<Quorv_CarController>() is { } car)
            Quorv.Transport(car, spawnPoint.Transform.Position, spawnPoint.Transform.Rotation);
    }
}

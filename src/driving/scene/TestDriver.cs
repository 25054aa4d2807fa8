namespace Kestrum;

/// <summary>Puts the player into a car as soon as its scene begins.</summary>
public sealed class TestDriver : Component
{
    [MainField] public Quorv_CarController car = null!;

    protected override void OnStarted() => Quorv_SceneManager.Instance.RegisterPlayer(car, isControllable: true, engineState: true);
}

namespace Kestrum;

/// <summary>The player drives about. The settings may cover it; it goes on where it was.</summary>
public sealed class StateFreeDriving(GameStateMachine sm, CarView car, SceneObject drive, Quorv_Camera view) : StateBase(sm)
{
    public override Task Enter(CancellationToken token)
    {
        if (drive.Active) return Task.CompletedTask;
        drive.Active = true;
        Quorv_SceneManager.Instance.RegisterPlayer(car.Quorv, isControllable: true, engineState: true);
        view.SetTarget(car.Quorv);
        if (Stage.Current.Scenes.FindFirst<DayTimes>() is { IsDark: true }) car.Lights.SwitchLights(true);
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token) => Task.CompletedTask;
}

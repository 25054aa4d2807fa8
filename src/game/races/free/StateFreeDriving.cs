namespace Kestrum;

/// <summary>The player drives about. The settings may cover it; it goes on where it was.</summary>
public sealed class StateFreeDriving(GameStateMachine sm, CarView car, SceneObject drive, SceneObject pocket, Quorv_Camera view) : StateBase(sm)
{
    public override Task Enter(CancellationToken token)
    {
        pocket.Active = true;
        if (drive.Active) return Task.CompletedTask;
        drive.Active = true;
        Quorv_SceneManager.Instance.RegisterPlayer(car.Quorv, isControllable: true, engineState: true);
        view.SetTarget(car.Quorv);
        car.Lights.ComeOnInTheDark();
        return Task.CompletedTask;
    }

    /// <summary>The shop counts the same money in the same corner.</summary>
    public override Task Exit(CancellationToken token)
    {
        pocket.Active = false;
        return Task.CompletedTask;
    }
}

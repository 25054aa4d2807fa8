namespace Kestrum;

/// <summary>The player makes the car in the garage his own.</summary>
public sealed class StatePaintMode(GameWorld world, GameStateMachine sm, ThingsInTheWay inTheWay) : StateBase(sm)
{
    DecalsUI? screen;
    CarView? car;
    Vector4 viewBefore;
    bool isCovered;

    public override async Task Enter(CancellationToken token)
    {
        if (isCovered)
        {
            SetCovered(false);
            return;
        }
        // It may still be on its way into the garage.
        while (!IsThere) await Stage.Current.Tasks.NextFrame(token);
        car = world.mainCarView!;
        if (!screen.IsAlive()) screen = await world.uis.Spawn<DecalsUI>("tuning/tuning");
        if (screen == null || token.IsCancellationRequested) return;
        car.EnterState(ECarViewState.Painting);
        inTheWay.Hide();
        viewBefore = world.menuCamController?.GetTargetCoords() ?? default;
        screen.ReturnCallback = Return;
        screen.Show(car, world.menuCamController);
        WorldState.Arrive();
    }

    public override Task Exit(CancellationToken token)
    {
        // Settings and shop lie over it, and what he tries is still there when he comes back.
        if (_sm.IsCovered(this) && screen.IsAlive())
        {
            SetCovered(true);
            return Task.CompletedTask;
        }
        if (screen.IsAlive()) screen.Hide();
        inTheWay.Show();
        if (car.IsAlive()) car.EnterState(ECarViewState.Menu);
        world.menuCamController?.SetTargetCoords(viewBefore);
        return Task.CompletedTask;
    }

    void SetCovered(bool covered)
    {
        isCovered = covered;
        screen!.ToggleCanvas(!covered);
        WorldState.Arrive();
    }

    bool IsThere => world.mainCarView is { ViewState: ECarViewState.Menu } shown && shown.carId == world.Data.gpd.carId;

    void Return()
    {
        if (WorldState.UIInputBlocked) return;
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer("StateGarageMenu", exitPreviousLayer: true, delay: 0);
    }
}

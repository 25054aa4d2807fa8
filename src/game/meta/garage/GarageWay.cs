namespace Kestrum;

/// <summary>
/// One of the ways out of a garage screen: leads to the state of this name, which a <see cref="SceneStep"/> of the garage
/// brought along. Without that it is not to be seen.
/// </summary>
[Needs<MyButton>]
public sealed class GarageWay : Component
{
    [Handed] readonly IWithScenes world = null!;
    [MainField] public string state = "";

    /// <summary>When it leads to the shop.</summary>
    public EShopPage shopPage;

    /// <summary>It is about the car on show, which may still be on its way.</summary>
    public bool needsCar;

    /// <summary>Whoever knows more about where it leads says so before the way is taken.</summary>
    [NotAuthored] public Action? Leaving { get; set; }

    GameStateMachine? Machine => world.sm;

    /// <summary>For the owner of a screen, before that is seen.</summary>
    public static void ShowThoseThatLeadSomewhere(SceneObject screen)
    {
        var ways = new List<GarageWay>();
        screen.GetInTree(ways, includeInactive: true);
        foreach (GarageWay way in ways) way.Object.Active = way.Machine?.HasState(way.state) == true;
    }

    /// <summary>Null when no button of this screen leads there.</summary>
    public static Control? FindTo(string state, SceneObject screen)
    {
        var ways = new List<GarageWay>();
        screen.GetInTree(ways);
        return ways.Find(way => way.state == state)?.Object.Get<Button>();
    }

    protected override void OnStarted() => Object.Get<MyButton>()!.AddMainCallback(Go);

    void Go()
    {
        // Two quick clicks must not lead to two places.
        if (Machine is not { } machine || !machine.HasState(state) || !WorldState.TryLeave()) return;
        Leaving?.Invoke();
        if (needsCar) Stage.Tasks.Forget(GoWithCar(machine));
        else if (state == HeroUtils.Shop) HeroUtils.EnterShopState(machine, shopPage);
        else machine.EnterOnNewLayer(state, exitPreviousLayer: true, delay: 0);
    }

    async Task GoWithCar(GameStateMachine machine)
    {
        if (Stage.Scenes.FindFirst<GarageEntryPoint>() is { OnShow: var onShow })
        {
            onShow.TryTake();
            await onShow.Changing;
        }
        machine.EnterOnNewLayer(state, exitPreviousLayer: true, delay: 0);
    }
}

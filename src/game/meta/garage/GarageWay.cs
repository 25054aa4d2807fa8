namespace Kestrum;

/// <summary>One of the ways out of the garage's hub: leads to the state of this name, which a <see cref="SceneStep"/> of the garage brought along.</summary>
[Needs<MyButton>]
public sealed class GarageWay : Component
{
    [MainField] public string state = "";

    protected override void OnStarted() => Object.Get<MyButton>()!.AddMainCallback(Go);

    void Go()
    {
        // Two quick clicks must not lead to two places.
        if (WorldState.UIInputBlocked || GameWorld.Self.sm is not { } machine || !machine.HasState(state)) return;
        WorldState.UIInputBlocked = true;
        machine.EnterOnNewLayer(state, exitPreviousLayer: true, delay: 0);
    }
}

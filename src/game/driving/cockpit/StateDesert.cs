namespace Kestrum;

/// <summary>The player drives about the yard.</summary>
public sealed class StateDesert(GameWorld world, GameStateMachine sm) : StateAtWheel(sm)
{
    public override Task Enter(CancellationToken token)
    {
        WorldState.Do(this, EGameMode.FreeDrive);
        (Place.Object.Active, Place.Enabled) = (true, true);
        world.assemblingScene?.assemblingUI?.Show(); // the key
        PlayerMessages.Self?.SetTopPosition();
        return Task.CompletedTask;
    }

    public override Task Exit(CancellationToken token)
    {
        WorldState.LetGo(this);
        // The settings lie over what he sees, from wherever he looks at it.
        if (_sm.GetCurrentState is StateExtendedSettings) Place.Enabled = false;
        else Place.Object.Active = false;
        world.assemblingScene?.assemblingUI?.Close();
        return Task.CompletedTask;
    }

    static DriversPlace Place => Stage.Current.Scenes.FindFirst<DriversPlace>(includeInactive: true)
        ?? throw new InvalidOperationException("the scene has no place for a driver: hang in driving/cockpit");
}

namespace Kestrum;

/// <summary>He has come by car: he sits in it, and from now on drives, gets out and walks about. Nobody takes his car to pieces in the street.</summary>
public sealed class AtWheelStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        (AssemblingScene scene, GameStateMachine machine, PlayerController player, CarView car) = (world.assemblingScene!, world.sm!, world.player!, world.mainCarView!);
        machine.RegisterState(new StateAssembling(world, machine));
        if (scene.settingsUI is { } settings) machine.RegisterState(new StateExtendedSettings(machine, settings, pauseGame: true), nameof(StateSettingsMenu));
        car.State.isInsideGarage = false;
        car.Assembler!.Looks.SetAllInstalledPartsLocked();
        scene.assemblingUI?.InitForRoad(world, car);
        player.attention.GiveBack(Object);
        player.Activate();
        player.Seat.SitAtOnce(car);
        car.Lights.ComeOnInTheDark();
        return Task.CompletedTask;
    }
}

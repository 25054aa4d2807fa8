namespace Kestrum;

/// <summary>All that the player can do here, beginning with a walk. Then the doors open.</summary>
public sealed class WorkStep : SceneStep
{
    public override Task Run(GameWorld world, CancellationToken token)
    {
        (AssemblingScene scene, GameStateMachine machine, PlayerController player) = (world.assemblingScene!, world.sm!, world.player!);
        TouchScrewInput bolts = player.Object.Get<TouchScrewInput>()!;
        machine.RegisterState(new StateAssembling(world, machine));
        machine.RegisterState(new StateScrewingCarPart(world, machine, player, bolts, scene.screwCamera, Stage.Scenes.FindFirst<ScrewingBoltsUI>(includeInactive: true)!));
        machine.RegisterState(new StateInteractiveProp(machine, bolts, player, Stage.Scenes.FindFirst<KneelingUI>(includeInactive: true)!));
        if (scene.wheelBalancerControls is { } balancer) machine.RegisterState(new StateBalancing(world, machine, balancer));
        if (scene.settingsUI is { } settings) machine.RegisterState(new StateExtendedSettings(machine, settings, pauseGame: true), nameof(StateSettingsMenu));

        // Whoever came here from the races must not find himself among them again after an afternoon out.
        world.Data.gpd.lastMenuScreen = LastMenuScreen.Menu;
        player.attention.GiveBack(Object);
        machine.EnterOnNewLayer<StateAssembling>();
        world.regionSystem.Activate();
        scene.garageDoors?.Open();
        return Task.CompletedTask;
    }
}

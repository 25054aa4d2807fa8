/*
 * Runs the screen on which the player adjusts his car's stance. Enter waits for the right car to
 * be shown, then clears the surroundings, aims the camera, puts the car into its wheel state and
 * hands it to the panel; Exit takes this back. The menu is spawned once and only switched on and
 * off afterwards.
 */
namespace Kestrum;

/// <summary>The player decides how his car stands: from the garage, the kit shop, or wherever he colors it.</summary>
public sealed class StateWheelSettings(GameWorld world, GameStateMachine sm, CarOnShow onShow, ThingsInTheWay inTheWay) : StateBase(sm)
{
    /// <summary>A wheel from near, and free of the panel.</summary>
    static readonly Vector4 view = new(140, 4, 2.6f, 0);
    static readonly Vector2 aside = new(-9, 1);

    StanceMenu? menu;

    public override async Task Enter(CancellationToken token)
    {
        if (!menu.IsAlive())
        {
            menu = await world.uis.Spawn<StanceMenu>("customisation/stance");
            // Added only when the menu is new; at every Enter it would pile up and return several
            // times for one click.
            menu?.returnBtn.AddMainCallback(OnReturn);
        }
        onShow.Show(world.Data.gpd.carId);
        await onShow.Changing;
        // The state may have been left during the wait, and then nothing more may be changed.
        if (token.IsCancellationRequested) return;
        WorldState.Arrive();
        if (menu == null || world.mainCarView is not { carData: not null } car)
        {
            OnReturn();
            return;
        }
        if (world.menuCamController is { } camera)
        {
            camera.aside = aside;
            camera.SetTargetCoords(view);
        }
        inTheWay.Hide();
        car.Assembler!.Looks.SetSimpleAssembled();
        car.EnterState(ECarViewState.WheelSettings);
        menu.Object.Active = true;
        menu.wheelSettings.Init(car, world.menuCamController);
    }

    public override Task Exit(CancellationToken token)
    {
        if (menu.IsAlive()) menu.Object.Active = false;
        inTheWay.Show();
        // Checked last, so that the menu goes and the surroundings return even without a car.
        if (world.mainCarView is not { Assembler: { } assembler } car) return Task.CompletedTask;
        assembler.Looks.ShowAsSaved();
        car.EnterState(ECarViewState.Menu);
        return Task.CompletedTask;
    }

    void OnReturn()
    {
        if (WorldState.UIInputBlocked) return;
        // With no earlier state to go back to, the garage menu opens instead.
        if (!_sm.ReturnToAnyPrevious()) _sm.EnterOnNewLayer<StateGarageMenu>();
    }
}

/// <summary>The screen around the panel.</summary>
public sealed class StanceMenu : Component
{
    public MyButton returnBtn = null!;
    public WheelSettingsUI wheelSettings = null!;
}

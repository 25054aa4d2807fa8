/*
 * Opens the tuning screen on the car in the workshop and puts the workshop back afterwards. Use
 * starts ActivateForAssembling without waiting for it; that takes the player's attention, spawns
 * the screen if none is alive, clears the scene, turns the camera on and shows the screen. The
 * screen calls OnReturn when the player is done, which undoes these steps with the player and car
 * remembered in the fields.
 */
namespace Kestrum;

/// <summary>The paint bench in the workshop: from here the player changes the looks of the car he builds, as in the garage.</summary>
public sealed class PaintingModeTrigger : Usable
{
    /// <summary>
    /// A car 0.5 or less from its spawn point stays where it is; at 0.6 it is warped there.
    /// </summary>
    const float OffItsPlace = 0.5f;

    [Handed] readonly IWithWorkshop world = null!;
    [Authored] MenuCameraController camera = null!;

    [Authored] List<SceneObject> inTheWay = [];

    ThingsInTheWay? hidden;
    DecalsUI? screen;
    CarView? car;
    PlayerController? player;

    public override Offer? MainNow => !WorldState.WorksForCustomer && world.player?.car is { carData: not null } ? main : null;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        if (player.car is { } own) Stage.Tasks.Forget(ActivateForAssembling(player, own));
    }

    async Task ActivateForAssembling(PlayerController player, CarView car)
    {
        GameWorld world = player.world;
        // Taken before the first await, so that the player is already held while the screen is
        // spawned. Every way out has to give it back: the failed spawn below, or OnReturn.
        player.attention.Take(this, Holds.Everything);
        if (!screen.IsAlive()) screen = await world.uis.Spawn<DecalsUI>("tuning/tuning");
        if (screen == null)
        {
            player.attention.GiveBack(this);
            return;
        }
        (this.player, this.car) = (player, car);
        player.Eyes.LookAway();
        world.assemblingScene?.assemblingUI?.Close();
        if (car.State.engineRunning) car.Engine.StopEngine();
        world.assemblingScene?.liftView?.SetLowestPointAndOff();
        // Nose to a wall it would be seen from behind that.
        if (world.carSpawner?.GetSpawnPoint() is { } place && Vector3.Distance(place.Position, car.Transform.Position) > OffItsPlace) car.WarpNow(place);
        (hidden = new ThingsInTheWay(inTheWay)).Hide();
        car.EnterState(ECarViewState.Painting);
        camera.target = car.Transform;
        camera.floor = player.Transform.Position.Y;
        camera.TurnOnVirtualCamera();
        camera.SetCoordinatesClosestTo(player.Transform.Position + Vector3.UnitY);
        screen.ReturnCallback = OnReturn;
        screen.Show(car, camera);
    }

    void OnReturn()
    {
        screen!.Hide();
        hidden?.Show();
        if (car.IsAlive()) car.EnterState(ECarViewState.Assembling);
        world.assemblingScene?.liftView?.SetLowestPointAndOn();
        camera.TurnOffVirtualCamera();
        // Screen, car, lift and camera are put back even if the player is gone; only what follows
        // needs him.
        if (!player.IsAlive()) return;
        player.attention.GiveBack(this);
        player.state.forceDefineCommands = true;
        world.assemblingScene?.assemblingUI?.Show();
    }
}

/*
 * Spawns the movement menu, hands it both cameras and opens it, by the kind of thing, when the
 * player's hands report something fitted.
 */
namespace Kestrum;

/// <summary>Whatever the player sticks onto his car here, he can move about at once.</summary>
public sealed class PlacingStep : SceneStep
{
    public Template menu = null!;
    public MenuCameraController outside = null!, inside = null!;

    public override Task Run(GameWorld world, CancellationToken token)
    {
        PartMovementMenu made = world.partMovementMenu = menu.Spawn<PartMovementMenu>()!;
        (made.outside, made.inside) = (outside, inside);
        PlayerController player = world.player!;
        player.Hands.Fitted += fitted =>
        {
            // The handler stays subscribed, so it can run when the menu is gone or no car is
            // there.
            if (!made.IsAlive() || player.car == null) return;
            if (fitted is NumberPlateView { socket: not null } plate) made.ShowNumberplatePlacementUI(player, plate);
            else if (fitted is StrobeLightView strobe) made.ShowStrobeLightPlacementUI(player, strobe);
            else if (fitted is ToyView toy)
            {
                // Null where the toy takes no text; a standing toy is written on after the menu
                // closes, others at once.
                Action? write = toy.CanEditText() ? () => ToyWriting.Ask(player, toy) : null;
                if (toy.Stands) made.PlayToyPosition(player, toy, write);
                else write?.Invoke();
            }
        };
        return Task.CompletedTask;
    }
}

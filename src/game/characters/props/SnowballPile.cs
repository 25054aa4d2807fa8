/*
 * Each use spawns a new snowball and hands it to the player, so the pile never runs out.
 */
namespace Kestrum;

/// <summary>Snow enough for everybody.</summary>
public sealed class SnowballPile : Usable
{
    public Template snowball = null!;

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    public override void Use(PlayerController player)
    {
        Snowball made = snowball.Spawn<Snowball>()!;
        // Placed before the pickup, so it starts from the pile.
        made.Transform.Position = Transform.Position;
        player.PickupProp(made, made.prop);
    }
}

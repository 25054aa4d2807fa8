namespace Kestrum;

/// <summary>The tins on the bench: here the spray gun gets its color.</summary>
public sealed class PaintCan : Entity
{
    public Template screen = null!;

    /// <summary>They stand under it, so whoever looks at it with a spray gun means them.</summary>
    public Entity? bench;

    PaintCanUI? open;

    public void OpenUI(PlayerController player, PaintGun gun)
    {
        if (!open.IsAlive()) open = screen.Spawn<PaintCanUI>()!;
        open.Show(player, gun);
    }

    public override void OnLookedAt() => Object.Get<HighlightEffect>()?.highlighted = true;
    public override void OnLookedAway() => Object.Get<HighlightEffect>()?.highlighted = false;

    protected override void OnDestroyed()
    {
        if (open.IsAlive()) open.Object.Destroy();
    }
}

namespace Kestrum;

/// <summary>A screen for which the player stands still. Nothing else is to be seen on top of the picture meanwhile.</summary>
public abstract class HandsOnScreen : Component
{
    [Handed] readonly IWithWorkshop world = null!;

    protected PlayerController? player { get; private set; }

    public bool IsOpen => player != null;

    protected void Open(PlayerController player)
    {
        this.player = player;
        player.attention.Take(this, Holds.Everything);
        player.Eyes.LookAway();
        Hud?.Close();
        Object.Active = true;
    }

    public void Close() => Object.Active = false;

    protected override void OnDisabled()
    {
        if (player.IsAlive())
        {
            player.attention.GiveBack(this);
            player.state.forceDefineCommands = true;
            Hud?.Show();
        }
        player = null;
    }

    AssemblingUI? Hud => world.assemblingScene?.assemblingUI is { } hud && hud.IsAlive() ? hud : null;
}

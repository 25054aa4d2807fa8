/*
 * Compares the player's hints and automatic assemblies with what was last shown, each frame, and
 * writes the labels only when something differs. Until Init has handed over the world, nothing
 * happens.
 */
namespace Kestrum;

/// <summary>Keeps the player's hints and helping hands on the screen true to his record.</summary>
public sealed class HelpOwnedUI : Component, IEveryFrame
{
    [Authored] Label hints = null!, autoAssembles = null!;

    GameWorld? world;
    (int, int, bool) shown = (-1, -1, false);

    public void Init(GameWorld world) => this.world = world;

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (world == null) return;
        GlobalPlayerData player = world.Data.gpd;
        (int Hints, int Hands, bool IsEndless) now = ((int)player.hintPoints, (int)player.autoAssemblePoints, world.Data.bonusData.HasInfiniteAutoAssemble);
        if (now == shown) return;
        shown = now;
        // Endless assembling shows the sign for infinity on both labels, whatever the counts are.
        hints.Text = now.IsEndless ? "\u221e" : now.Hints.ToString(RLM.Culture);
        autoAssembles.Text = now.IsEndless ? "\u221e" : now.Hands.ToString(RLM.Culture);
    }
}

namespace Kestrum;

/// <summary>The player's arms and all that they hold, while he looks somebody in the face or sees a film: from beside his own eyes they would hang in the air.</summary>
public sealed class HiddenHands
{
    readonly List<MeshView> hidden = [];

    public void Hide(PlayerController player)
    {
        player.animator?.ShowHands(false);
        player.Object.GetInTree(hidden);
        hidden.RemoveAll(static view => !view.Enabled);
        foreach (MeshView held in hidden) held.Enabled = false;
    }

    public void Show(PlayerController? player)
    {
        foreach (MeshView held in hidden)
            if (held.IsAlive())
                held.Enabled = true;
        hidden.Clear();
        if (player is { state.flags.IsInCar: false }) player.animator?.ShowHands(true);
    }
}

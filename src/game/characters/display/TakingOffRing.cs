namespace Kestrum;

/// <summary>Closes round the dot as long as the player holds the key that takes something off his car.</summary>
public sealed class TakingOffRing : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;
    [Authored] Image ring = null!;
    [Authored] SceneObject track = null!;

    public void EveryFrame(float seconds)
    {
        float share = world.player?.TakesOff.Share ?? 0;
        if (share == ring.Fill) return;
        ring.Fill = share;
        track.Active = ring.Object.Active = share > 0;
    }
}

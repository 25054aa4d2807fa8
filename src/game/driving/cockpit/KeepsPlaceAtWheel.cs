namespace Kestrum;

/// <summary>Who drives has the map on his left and the rear mirror on his right, whichever way he reads: what lies beside them stays there too.</summary>
public sealed class KeepsPlaceAtWheel : CanvasComponent, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;

    void IEveryFrame.EveryFrame(float seconds) => Rect.KeepsPlace = world.player?.state.flags.IsInCar == true;
}

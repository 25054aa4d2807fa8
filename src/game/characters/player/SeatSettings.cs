/*
 * Two sliders shift the driver's seat sideways and up or down while he sits in a car, and on
 * opening they show what the car data holds.
 */
namespace Kestrum;

/// <summary>Nobody is as tall as his car's maker thought. Whoever sits in it moves his seat.</summary>
public sealed class SeatSettings : Component
{
    [Handed] readonly IWithPlayer world = null!;
    [Authored] Slider across = null!, height = null!;

    PlayerController? Seated => world.player is { state.flags.IsInCar: true } player ? player : null;

    protected override void OnCreated()
    {
        across.Changed.Add(share => Seated?.Seat.SetCustomInCarPositionX(OffsetAt(share)));
        height.Changed.Add(share => Seated?.Seat.SetCustomInCarPositionY(OffsetAt(share)));
    }

    protected override void OnEnabled()
    {
        CarData? data = Seated?.car?.carData;
        // Without a seated player or car data both sliders are hidden.
        across.Object.Active = height.Object.Active = data != null;
        if (data == null) return;
        across.SetQuietly(ShareOf(data.playerInCarPosX));
        height.SetQuietly(ShareOf(data.playerInCarPosY));
    }

    /// <summary>
    /// Share 0 gives minus the maximum, 0.5 gives 0 and 1 the maximum; ShareOf reverses this, so
    /// change both together.
    /// </summary>
    static float OffsetAt(float share) => (share * 2 - 1) * PlayerSeat.MaxCustomInCarOffset;
    static float ShareOf(float offset) => (offset / PlayerSeat.MaxCustomInCarOffset + 1) / 2;
}

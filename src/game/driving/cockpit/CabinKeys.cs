namespace Kestrum;

/// <summary>What a driver opens from his seat, and how near he looks at his car. Its keys work wherever one drives.</summary>
public sealed class CabinKeys : Component, IEveryFrame
{
    [Handed] readonly IWithPlayer world = null!;

    public static CarView? Driven => Quorv_SceneManager.Instance.activePlayerVehicle is { } car && car.IsAlive() ? car.Object.Get<CarView>() : null;

    public static void Doors() => Driven?.Doors.ToggleAllDoors();
    public static void Trunk() => Driven?.Doors.ToggleTrunkOpen();
    public static void Roof() => Driven?.roof?.ToggleRoof();

    public static void Drift()
    {
        if (Driven is { } car) car.SetDriftMode(!car.State.driftMode);
    }

    /// <summary>From his seat he sees his car as near as he sits; null there.</summary>
    public static Quorv_Camera? Outside => Quorv_SceneManager.Instance.activePlayerCamera is { IsDestroyed: false, isRendering: true, Object.ActiveInTree: true } camera ? camera : null;

    public static void Zoom() => Outside?.ZoomOn();

    public void EveryFrame(float seconds)
    {
        Quorv_InputManager commands = Quorv_InputManager.Instance;
        if (commands.WantsDoors) Doors();
        if (commands.WantsTrunk) Trunk();
        if (commands.WantsRoof) Roof();
        if (commands.WantsZoom) Zoom();
        if (commands.WantsDrift) Drift();
        if (commands.WantsOtherSeat) world.player?.Seat.CommandNextSeat();
    }
}

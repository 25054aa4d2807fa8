namespace Kestrum;

/// <summary>For a while something else looks at the car in which the player sits. Whoever sees through his own eyes is seen at the wheel meanwhile, and looks through them again afterwards.</summary>
public sealed class LookFromOutside
{
    PlayerController? driver;
    SceneObject? seated;

    /// <summary>Whether he saw through his own eyes until now.</summary>
    public bool Begin(PlayerController? player, Template figure)
    {
        if (player is not { state.flags: { IsInCar: true, CarFPSMode: true }, car: { } car }) return false;
        driver = player;
        player.Seat.SetCarView(fromSeat: false);
        seated = SeenDriver.SeatIn(car.Quorv, figure);
        return true;
    }

    public void End()
    {
        if (seated.IsAlive()) seated.Destroy();
        if (driver is { state.flags.IsInCar: true } && driver.IsAlive()) driver.Seat.SetCarView(fromSeat: true);
        (driver, seated) = (null, null);
    }
}

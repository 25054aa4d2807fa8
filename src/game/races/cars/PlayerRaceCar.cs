namespace Kestrum;

/// <summary>The player as a racer; it comes to his car for the time of a race.</summary>
public sealed class PlayerRaceCar : BaseRaceCar
{
    public override string ID => "player";

    /// <summary>Where he races; none where cars keep their lanes by themselves.</summary>
    [NotAuthored] public CarsOnLine? Road { get; set; }

    /// <summary>Who has arrived may let go of the wheel: the car drives on by itself, in nobody's way.</summary>
    public override void OffOnFinish()
    {
        if (dragRaceCarController is { } lane) lane.SetActive(false);
        else if (Road != null) DriveItself(new DriverHabits()).rollsOut = true;
    }

    /// <summary>As somebody drives who knows the road and makes no mistakes.</summary>
    public Quorv_AI DriveWell(float daring = 1) => DriveItself(new DriverHabits { daring = daring, braking = 0.9f, distance = 0.5f, patience = 1, mistakes = 0, defends = true });

    Quorv_AI DriveItself(DriverHabits habits)
    {
        Quorv_AI driver = Object.GetOrAdd<Quorv_AI>();
        driver.Begin(quorv, Road!, habits, seed: 1);
        return driver;
    }
}

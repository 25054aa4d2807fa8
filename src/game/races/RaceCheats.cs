namespace Kestrum;

[Cheats("Races", "career")]
sealed class RaceCheats(GameWorld world)
{
    RaceDataContainer Race => world.race is { IsRunning: true } race ? race : throw new DemoFailure("no race is running");

    /// <summary>The running race, or else the next one, cannot go on. For who wants to see how the player gets out of it.</summary>
    [Happens]
    public void BreakRace()
    {
        if (world.race is { IsRunning: true } race) race.playerRaceCar = null!;
        else world.careerDb.GetCurrentRaceMeta(world.ds.GetData<CareerData>()!).rivals[^1].car = null!;
    }

    public void WinRace() => Race.tracker.ForcePlayerWin(true);
    public void LoseRace() => Race.tracker.ForcePlayerWin(false);

    /// <summary>Puts the player where he has so much of the lap behind him.</summary>
    public void JumpTo(int percent = 90)
    {
        IRaceCar player = Race.playerRaceCar;
        RaceSplineData line = Race.tracker.Spline;
        int index = (line.points.Length - 1) * Math.Clamp(percent, 0, 99) / 100, round = player.RaceData.ignoreFirstLap ? line.points.Length - 1 : player.RaceData.highestWaypointIndex / (line.points.Length - 1) * (line.points.Length - 1);
        player.RaceData.ignoreFirstLap = false;
        player.RaceData.highestWaypointIndex = round + index + 1;
        RaceSplineData.Point point = line.points[index];
        player.WarpTo(point.position + Vector3.UnitY * 0.4f, point.forward.LookRotation());
    }

    /// <summary>Everybody drives towards the line for the last time, one behind the other, the player in this place.</summary>
    public void ComeHome(int place = 1)
    {
        const float Before = 150, Apart = 14, Aside = 1.3f, Speed = 30; // metres, m/s
        RaceDataContainer race = Race;
        RaceSplineData line = race.tracker.Spline;
        int last = line.points.Length - 1;
        List<IRaceCar> order = [.. race.participants.Where(racer => racer != race.playerRaceCar)];
        order.Insert(Math.Clamp(place - 1, 0, order.Count), race.playerRaceCar);
        foreach ((int behind, IRaceCar racer) in order.Index())
        {
            int index = last - (int)((Before + Apart * behind) / line.totalLength * last);
            RaceSplineData.Point point = line.points[index];
            racer.RaceData.ignoreFirstLap = false;
            racer.RaceData.Lap = race.tracker.TotalLapsCount - 1;
            racer.RaceData.highestWaypointIndex = racer.RaceData.Lap * last + index + 1;
            racer.WarpTo(point.position + Vector3.UnitY * 0.4f + (behind % 2 == 0 ? Aside : -Aside) * point.right, point.forward.LookRotation());
            racer.quorv.RB.Velocity = Speed * point.forward;
            foreach (Quorv_WheelCollider wheel in racer.quorv.AllWheelColliders) wheel.WheelCollider.SetRpm(Speed / wheel.WheelCollider.Radius * 60 / MathF.Tau);
        }
    }

    /// <summary>All levels up to this one can be raced in.</summary>
    [Owned]
    public string OpenLevel(int level = 8)
    {
        CareerData career = world.ds.GetData<CareerData>()!;
        List<LevelMeta> levels = world.careerDb.chapters[career.chapterIndex].levels;
        career.CorrectLevelsAndRaces(levels.Count, levels[career.levelIndex].raceMetas.Count);
        for (int i = 0; i < Math.Clamp(level, 1, levels.Count); i++) career.chapters[career.chapterIndex].levels[i].isUnlocked = true;
        return $"{Math.Clamp(level, 1, levels.Count)} levels are open";
    }

    /// <summary>As somebody in town would, while the player sits in his car.</summary>
    public void AskForRace(string race = "race_moll")
    {
        if (world.raceHost?.TryStart(race, place => Clog.Log($"the race '{race}' ended with place {place}")) != true) throw new DemoFailure($"'{race}' cannot be held here and now");
    }

    public string StartRace(int level = 1, int race = 1) => CareerRaces.TryStart(world, level - 1, race - 1).ToString();
}

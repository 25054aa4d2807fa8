namespace Kestrum;

/// <summary>What one drives with: for whoever has not finished a race yet, and for all who are still standing when the others are gone.</summary>
public sealed class RacePedals : Component, IEveryFrame
{
    const float Drives = 25, Wonders = 2.5f; // km/h, seconds

    [Handed] readonly IWithRace world = null!;
    [MainField] public SceneObject keys = null!;

    RaceDataContainer? race;
    bool isNew, hasDriven;

    public void EveryFrame(float seconds)
    {
        if (race != world.race) Begin(world.race);
        hasDriven |= race?.playerRaceCar?.quorv.speed > Drives;
        bool isShown = race is { signal: not ERaceSignal.Dark, result: null, raceMeta.raceType: not ERaceType.DragRace } && !hasDriven && !Stage.Input.HasTouchScreen && (isNew || race.tracker.GetTimeElapsed() > Wonders);
        if (keys.Active != isShown) keys.Active = isShown;
    }

    void Begin(RaceDataContainer? now)
    {
        (race, hasDriven) = (now, false);
        isNew = now?.careerData is { } career && !career.chapters.Exists(static chapter => chapter.levels.Exists(static level => level.races.Exists(static one => one.bestPlace > 0)));
    }
}

/*
 * Lets readers of a race see its clock, laps and progress without changing them;
 * RaceCarsPlaceTracker implements all three.
 */
namespace Kestrum;

public interface IRaceTimer
{
    /// <summary>Real seconds since the start.</summary>
    float GetTimeElapsed();
    float GetTimeLeft();
    bool IsOver();
}

public interface ILapsCounter
{
    event Action? OnLapsUpdated;
    int TotalLapsCount { get; }
    int PlayerLapsCount { get; }
}

public interface IRacePlaceTracker
{
    float RaceMaxTime { get; }
    float PlayerPercentOnTrack { get; }
}

/*
 * Names the kinds of race, by which RaceMeta checks laps and time limit.
 */
namespace Kestrum;

public enum ERaceType { LapRace, DragRace, TimeRace, SprintRace }

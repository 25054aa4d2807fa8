namespace Kestrum;

/// <summary>What the player has been shown already.</summary>
[Authored]
public sealed class TutorialData
{
    public bool firstLaunchRacePlayed, afterRaceTutorDialogueFinished, firstCarAssembleCompleted;
    public bool firstCarPartInstalled, firstCarPainted, firstVinylInstalled;

    public TutorialData() { }

    public TutorialData(TutorialData other)
    {
        (firstLaunchRacePlayed, afterRaceTutorDialogueFinished, firstCarAssembleCompleted) =
            (other.firstLaunchRacePlayed, other.afterRaceTutorDialogueFinished, other.firstCarAssembleCompleted);
        (firstCarPartInstalled, firstCarPainted, firstVinylInstalled) = (other.firstCarPartInstalled, other.firstCarPainted, other.firstVinylInstalled);
    }

    public void SetFirstRacePlayed() => firstLaunchRacePlayed = true;
    public void SetFirstFirstCarAssembled() => firstCarAssembleCompleted = true;
    public void SetAfterFirstRaceDialogueFinished() => afterRaceTutorDialogueFinished = true;

    public void SetAllPassed(bool passed) =>
        firstLaunchRacePlayed = afterRaceTutorDialogueFinished = firstCarAssembleCompleted = firstCarPartInstalled = firstCarPainted = firstVinylInstalled = passed;
}

namespace Kestrum;

/// <summary>What the player has been shown already.</summary>
[Authored]
public sealed class TutorialData
{
    public bool firstLaunchRacePlayed, afterRaceTutorDialogueFinished, firstCarAssembleCompleted;
    public bool firstCarPartInstalled, firstCarPainted, firstVinylInstalled;

    /// <summary>That the wrench comes to his hand by itself.</summary>
    public bool knowsBelt;

    /// <summary>In which order parts go on.</summary>
    public bool knowsNumbers;

    /// <summary>What Benno's notes are for.</summary>
    public bool knowsNotes;

    /// <summary>What energy is for, and how it comes back.</summary>
    public bool knowsEnergy;

    /// <summary>Which key lets nitro out.</summary>
    public bool knowsNitro;

    public void SetFirstRacePlayed() => firstLaunchRacePlayed = true;
    public void SetFirstFirstCarAssembled() => firstCarAssembleCompleted = true;
    public void SetAfterFirstRaceDialogueFinished() => afterRaceTutorDialogueFinished = true;

    public void SetAllPassed(bool passed) =>
        firstLaunchRacePlayed = afterRaceTutorDialogueFinished = firstCarAssembleCompleted = firstCarPartInstalled = firstCarPainted = firstVinylInstalled = passed;
}

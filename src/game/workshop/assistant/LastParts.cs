namespace Kestrum;

/// <summary>The last parts of a new car are many and much alike. So Benno turns from his tea to the car, and counts along.</summary>
public sealed class LastParts : Component
{
    const float AfterBolts = 1.2f, SecondsToRead = 3;

    [Handed] readonly GameWorld world = null!;

    /// <summary>How many are left, and what he says then.</summary>
    [Authored] Dictionary<string, int> words = [];

    /// <summary>From here on he watches.</summary>
    [Authored] int watchesFrom = 10;

    NpcController Benno => field ??= Object.Get<NpcController>()!;
    List<string> Heard => world.ds.GetOrLoad<WorkshopSaves>().heard;

    protected override void OnStarted() => world.happenings.Heard += OnHeard;

    protected override void OnDestroyed() => world?.happenings.Heard -= OnHeard;

    void OnHeard(Happening told)
    {
        if (told.What is What.PartFinished or What.WheelFinished or What.DoorFinished && Object.ActiveInTree) StartRoutine(Count());
    }

    IEnumerator<Wait> Count()
    {
        yield return Wait.Seconds(AfterBolts);
        if (world.mainCarView is not { Assembler.Container: var parts } car) yield break;
        int left = parts.totalCount - parts.installedCount;
        bool isNew = !parts.carData.assembledFirstTime && left > 0;
        Benno.Watches = isNew && left <= watchesFrom ? car.Transform : null;
        foreach ((string word, int count) in words)
        {
            string note = $"{word}_{car.carId}";
            if (!isNew || count != left || Heard.Contains(note)) continue;
            Heard.Add(note);
            Benno.Call(RLM.TranslateInsert(word, car.Assembler.NameOfFirstLeft), SecondsToRead, () => parts.totalCount - parts.installedCount == count);
        }
    }
}

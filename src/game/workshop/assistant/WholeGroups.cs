namespace Kestrum;

/// <summary>On the long way to a whole car there is something to show for every few parts: she shows what she can do now, and Benno has a word for it.</summary>
public sealed class WholeGroups : Component
{
    const float AfterBolts = 0.35f, BlinkSeconds = 0.35f, SecondsToRead = 3.5f;
    const int Blinks = 2;

    [Handed] readonly GameWorld world = null!;
    [Authored] List<PartGroup> groups = [];

    List<string> Heard => world.ds.GetOrLoad<WorkshopSaves>().heard;

    protected override void OnStarted() => world.happenings.Heard += OnHeard;

    protected override void OnDestroyed() => world?.happenings.Heard -= OnHeard;

    void OnHeard(Happening told)
    {
        if (told.What is not (What.PartFinished or What.WheelFinished or What.DoorFinished) || !Object.ActiveInTree || world.mainCarView is not { Assembler: { } assembler } car) return;
        if (groups.Find(group => group.places.Contains(told.Subject)) is { } whole && whole.places.TrueForAll(place => !assembler.IsRequired(place) || assembler.IsFullInstalledPlaceID(place))) StartRoutine(Enjoy(car, whole, isOwn: world.assistantAI is not { IsFitting: true }));
    }

    IEnumerator<Wait> Enjoy(CarView car, PartGroup group, bool isOwn)
    {
        yield return Wait.Frame;
        bool isNew = !Heard.Contains(group.word);
        // Nobody is taken away from his own part for a film, in which its place would glow besides.
        while (!world.IsPlayerFree || world.player!.IsComingBack || isNew && isOwn && group.blinks && car.IsAlive() && car.Assembler is { Container.PlayerHeldHeldPart: not null }) yield return Wait.Frame;
        yield return Wait.Seconds(AfterBolts);
        AssemblingTutorManager? film = isNew && isOwn && group.blinks ? world.assemblingScene?.tutor : null;
        if (film != null) yield return Wait.For(film.UntilHeStandsStill());
        // A whole car has a film of its own.
        if (!car.IsAlive() || car.Assembler is not { Container.progress.Value: < 1 }) yield break;
        SoundManager.Inst?.PlayAt(group.sound, car.Transform.Position);
        car.springs.Land(group.lands);
        film?.ShowLamps();
        for (int i = 0; group.blinks && i < Blinks; i++)
        {
            car.Lights.ForceTurnOnLights();
            yield return Wait.Seconds(BlinkSeconds);
            car.Lights.ForceTurnOffLights();
            yield return Wait.Seconds(BlinkSeconds);
        }
        while (!world.IsPlayerFree) yield return Wait.Frame;
        if (!isNew) yield break;
        Heard.Add(group.word);
        Object.Get<NpcController>()!.Call(RLM.Translate(group.word), SecondsToRead);
    }
}

namespace Kestrum;

/// <summary>Whoever has fitted one of a kind knows how that goes. Benno offers him the rest of it and leaves it alone until he is told: then he does it at once, and has no tea for that.</summary>
[Needs<AssistantAI>]
public sealed class TwinOffer : Component, IEveryFrame
{
    const float LooksRound = 0.3f, AfterBolts = 1, SecondsToRead = 3.5f, SecondsToNod = 2.5f;

    [Handed] readonly GameWorld world = null!;
    [Authored] List<TwinKind> kinds = [];

    /// <summary>The latest first.</summary>
    readonly List<TwinKind> offered = [];
    TwinKind? offer;
    string? promised;
    double looksAt, nodsUntil;
    bool isExplaining;

    /// <summary>Null when there is nothing to offer, or when he was told to do it.</summary>
    [NotAuthored] public string? Offered { get; private set; }
    [NotAuthored] public string? AtWorkOn { get; private set; }

    /// <summary>What he has just been told to do, whatever he is at. It comes before anything else that he could say.</summary>
    public string? Promised => Stage.Clock.Seconds < nodsUntil ? promised : null;

    AssistantAI Benno => field ??= Object.Get<AssistantAI>()!;

    /// <summary>None where cars are only repaired.</summary>
    CarAssembler? NewCar => !WorldState.WorksForCustomer && world.mainCarView is { State.isInsideGarage: true, Assembler: { Container.carData.assembledFirstTime: false } assembler } ? assembler : null;

    public void EveryFrame(float seconds)
    {
        if (Stage.Clock.Seconds >= looksAt) LookRound();
    }

    public void Accept()
    {
        if (Offered == null || NewCar is not { } car) return;
        foreach (string place in offer!.places)
            if (Benno.CouldFit(place))
                car.Sequence.LeftToOthers.Add(place);
        (promised, nodsUntil) = (Offered, Stage.Clock.Seconds + SecondsToNod);
        NoteHeard(); // whoever has called him knows how that goes
        Benno.BeginSoon();
        LookRound();
        car.Container.RaiseStateUpdated(); // the player is led elsewhere
    }

    void LookRound()
    {
        looksAt = Stage.Clock.Seconds + LooksRound;
        Offered = AtWorkOn = null;
        if (NewCar is not { } car)
        {
            offered.Clear();
            return;
        }
        bool isAtOne = false;
        foreach (TwinKind kind in kinds)
        {
            (int done, int asked, int free) = Count(kind, car);
            bool isAtThis = asked > 0 && IsIn(kind, Benno.targetPart);
            if (asked > 0 && (AtWorkOn == null || isAtThis)) AtWorkOn = NameOf(kind, asked);
            isAtOne |= isAtThis;
            if (done == 0 || free == 0) offered.Remove(kind);
            else if (!offered.Contains(kind)) offered.Insert(0, kind);
        }
        // He may still be at something else.
        if (AtWorkOn != null && Benno.targetPart is { } part && !isAtOne) AtWorkOn = part.nameId;
        offer = null;
        foreach (TwinKind kind in offered)
            if (offer == null && IsAtHand(kind, car)) offer = kind;
        if (offer == null) return;
        Offered = NameOf(offer, Count(offer, car).Free);
        if (world.ds.GetOrLoad<WorkshopSaves>().heard.Contains("ai_lends") || isExplaining) return;
        isExplaining = true;
        StartRoutine(Explain());
    }

    /// <summary>Whoever is at the wheels by now has no mind for a headlight.</summary>
    bool IsAtHand(TwinKind kind, CarAssembler car)
    {
        if (world.player?.Building.LastFitted is not { } last || !car.Container.partsConfig.corners.TryGetValue(last.PlaceID, out int corner)) return true;
        foreach (string place in kind.places)
            if (car.Container.partsConfig.corners.GetValueOrDefault(place, -1) == corner && car.IsFullInstalledPlaceID(place)) return true;
        return false;
    }

    (int Done, int Asked, int Free) Count(TwinKind kind, CarAssembler car)
    {
        (int done, int asked, int free) = (0, 0, 0);
        foreach (string place in kind.places)
            if (car.IsFullInstalledPlaceID(place))
            {
                done++;
                car.Sequence.LeftToOthers.Remove(place);
            }
            else if (car.Sequence.LeftToOthers.Contains(place)) asked++;
            else if (Benno.CouldFit(place)) free++;
        return (done, asked, free);
    }

    static bool IsIn(TwinKind kind, MainCarPart? part) => part != null && kind.places.Contains(part.PlaceID);

    static string NameOf(TwinKind kind, int count) => count > 1 && kind.wordForMore != "" ? kind.wordForMore : kind.word;

    /// <returns>False when he knew it already.</returns>
    bool NoteHeard()
    {
        List<string> heard = world.ds.GetOrLoad<WorkshopSaves>().heard;
        if (heard.Contains("ai_lends")) return false;
        heard.Add("ai_lends");
        return true;
    }

    IEnumerator<Wait> Explain()
    {
        yield return Wait.Seconds(AfterBolts);
        while (!world.IsPlayerFree || PlayerMessages.Self?.IsAvailable() == false) yield return Wait.Frame;
        isExplaining = false;
        if (Offered == null || !NoteHeard()) yield break; // the car may be whole by now
        Object.Get<NpcController>()!.Call(RLM.Translate("ai_lends"), SecondsToRead);
    }
}

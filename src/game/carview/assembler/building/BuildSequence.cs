namespace Kestrum;

/// <summary>The order of building: what comes next, and what is needed before.</summary>
public sealed class BuildSequence(CarAssembler assembler)
{
    static readonly string[] musicPlaces = [CarAssembler.PlaceId_MusicControls, CarAssembler.PlaceId_MusicAmp, CarAssembler.PlaceId_MusicMain];

    /// <summary>The car's own order, then its kits, then the music.</summary>
    public static void ConstructFullSequence(CarAssemblingContainer container)
    {
        List<string> sequence = container.WholeSequenceOfParts;
        sequence.Clear();
        sequence.AddRange(container.partsConfig.sequence);
        foreach (MainCarPart part in container.bodyKits.Values.SelectMany(parts => parts))
            if (!sequence.Contains(part.PlaceID))
                sequence.Add(part.PlaceID);
        foreach (string place in musicPlaces)
        {
            sequence.Remove(place);
            sequence.Add(place);
        }
    }

    /// <summary>The player's next part. The assistant gets one further down, so that they don't reach for the same.</summary>
    public MainCarPart? FindNextPartInSequenceToAssemble()
    {
        bool canInstallMusic = assembler.Rules.CheckProgressRequirementForMusicPart() && assembler.CarView is { State: { engineCanBeAttached: true, engineAttached: true } };
        int index = FindNext(0, canInstallMusic, assembler.Container.PlayerHeldHeldPart);
        MainCarPart? next = index < 0 ? null : assembler.GetCurrentPart(assembler.Container.WholeSequenceOfParts[index]);

        int remaining = assembler.Container.WholeSequenceOfParts.Count - 1 - Math.Max(index, 0);
        int step = remaining > 10 ? 9 : remaining > 5 ? 4 : remaining > 1 ? 1 : 0;
        int further = step == 0 ? -1 : FindNext(Math.Max(index, 0) + step, canInstallMusic, null);
        assembler.Container.nextPartToAssemble = next;
        assembler.Container.nextPartToAssembleAssistant = further < 0 ? next : assembler.GetCurrentPart(assembler.Container.WholeSequenceOfParts[further]);
        return next;
    }

    /// <summary>What must be on before the place can be filled, in order, and the place itself last.</summary>
    public void BuildSequenceToInstallPart(string placeId, List<string> sequence)
    {
        sequence.Clear();
        AddAfter(placeId, sequence, static config => config.ParentsIDs);
    }

    /// <summary>What must come off before the place can be emptied, in order, and the place itself last.</summary>
    public void BuildSequenceToRemovePart(string placeId, List<string> sequence)
    {
        sequence.Clear();
        AddAfter(placeId, sequence, static config => config.childIds);
    }

    int FindNext(int from, bool canInstallMusic, MainCarPart? inPlayersHands)
    {
        List<string> sequence = assembler.Container.WholeSequenceOfParts;
        for (int i = from; i < sequence.Count; i++)
        {
            // A place that the car lacks counts as done from now on.
            CarPartData state = assembler.Container.partsData.GetOrAddPartData(sequence[i]);
            if (string.IsNullOrEmpty(state.uid) || assembler.Rules.IsPossibleToAssemble(state) != CarAssembler.POSSIBLE_TO_INSTALL) continue;
            if (assembler.GetCurrentPart(sequence[i]) is not { } part || part.Flags.IsMusic && !canInstallMusic) continue;
            if (!part.Flags.IsHeld || part == inPlayersHands) return i;
        }
        return -1;
    }

    /// <summary>The place, behind everything that has to be done before it.</summary>
    void AddAfter(string placeId, List<string> sequence, Func<CarDetailStateConfig, IEnumerable<string>> before)
    {
        if (sequence.Contains(placeId)) return;
        if (assembler.Container.ConfigsMap.TryGetValue(placeId, out CarDetailStateConfig? config))
            foreach (string other in before(config))
                AddAfter(other, sequence, before);
        sequence.Add(placeId);
    }
}

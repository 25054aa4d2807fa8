namespace Kestrum;

/// <summary>A place to take a car apart and put it together without walking about: for pictures, for trying a new car, and for runs without a window.</summary>
public sealed class CarBench : EntryPoint
{
    public CarSpawner spawner = null!;

    /// <summary>The player's car, in the state of his saves, with everything loose beside it.</summary>
    public CarView? Car { get; private set; }

    /// <summary>For buttons: one part after the other flies to its place.</summary>
    public void PutTogether()
    {
        if (Car?.Assembler is { } assembler) StartRoutine(assembler.WholeCar.AnimatedAssembleFull(partDelay: 0.06f, partMoveTime: 0.5f));
    }

    public void TakeApart()
    {
        if (Car?.Assembler is { } assembler) StartRoutine(TakeOffAll(assembler));
    }

    static IEnumerator<Wait> TakeOffAll(CarAssembler assembler)
    {
        var chain = new List<string>();
        foreach (string last in Enumerable.Reverse(assembler.Container.WholeSequenceOfParts.ToArray()))
        {
            assembler.Sequence.BuildSequenceToRemovePart(last, chain);
            foreach (string place in chain)
            {
                if (assembler.GetCurrentPart(place) is not { Flags.IsInstalled: true } part || !assembler.TryUninstall(part)) continue;
                assembler.Looks.PlaceAsDetached(part, kinematic: false);
                yield return Wait.Seconds(0.05f);
            }
        }
    }

    protected override async Task Open(CancellationToken token)
    {
        spawner.Init(world);
        world.carSpawner = spawner;
        if (await spawner.SpawnCar(world.Data.gpd.carId, limitParts: false) is not { } car) return;
        world.mainCarView = car;
        car.Assembler!.FetchLocalData();
        await car.Assembler.InitForAssembling(CancellationToken.None, updateStateProgress: true, hideDetached: false);
        WorldState.Open(EGameMode.Assembling);
        Car = car;
    }
}

namespace Kestrum;

/// <summary>Through his first parts a newcomer is led step by step. Once he has fitted a few, or heard an engine run that he has built, he is led no more than he wants to be.</summary>
public sealed partial class AssemblingHelpSystem
{
    const int Practised = 5;

    OwnWay? way;
    SkilledHands? hands;
    (int Installed, int Bolts, int Step) done;

    SkilledHands HisHands => hands ??= world.ds.GetOrLoad<SkilledHands>();
    OwnWay Way => way ??= new OwnWay(world.ds.GetOrLoad<WorkshopSaves>().ledThrough);

    /// <summary>He has fitted some parts, or an engine of his has run.</summary>
    public bool KnowsHisWay { get; private set; }

    /// <summary>He builds on, and finds out himself with what.</summary>
    public bool IsQuiet { get; private set; }

    /// <summary>He wants to know what comes next.</summary>
    public void Ask() => Way.Ask();

    /// <param name="isBuilding">What is next is a step of building, and nothing that has just happened or that he has paid for.</param>
    void StepBack(CarView car, CarAssembler assembler, float seconds, bool isBuilding)
    {
        // Whoever has found the right thing has got on. Whoever puts it down again has not.
        int step = nextCarPartMarker.hint is EStepHint.None or EStepHint.Grab or EStepHint.Drop ? done.Step : nextCarPartMarker.Version;
        var now = (assembler.Container.installedCount, world.Data.statsData.screwsInstalled, step);
        if (now != done) Way.GetOn();
        done = now;
        if (isBuilding && nextCarPartMarker.active) Way.Spend(world.IsPlayerFree ? seconds : 0, IsBroughtToStand(car) ? "stand" : nextCarPartMarker.Kind);
        KnowsHisWay = !AssemblingTutorManager.IsWanted(world.Data.gpd, car.carId) || FirstRun?.HasBeen(car) == true || HisHands.partsFitted >= Practised;
        IsQuiet = isBuilding && KnowsHisWay && !Way.IsLed && !IsAtLast(assembler) && !ComesFromBalancer;
    }

    /// <summary>There he has his back to the car, and does not see where the wheel goes.</summary>
    bool ComesFromBalancer => nextCarPartMarker.hint == EStepHint.Install && player.state.HeldPart is { Flags: { isWheel: true, isBalanced: true } } && !player.Eyes.IsInPicture(focusAtPoint.Position);

    /// <summary>Among all that lies about nobody finds the one part that a new car still lacks.</summary>
    static bool IsAtLast(CarAssembler assembler) => assembler.Container is { IsLastLeft: true, carData.assembledFirstTime: false };

    /// <summary>Whoever has only built at the car does not look for its place there.</summary>
    bool IsBroughtToStand(CarView car) => !car.State.engineAttached && player.state.HeldPart is { } held && car.Engine.engineParts.Contains(held);
}

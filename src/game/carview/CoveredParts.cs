namespace Kestrum;

/// <summary>What a closed hood, a lid or panes as dark as night cover need not be drawn: it is half of a car.</summary>
public sealed class CoveredParts(CarView car)
{
    /// <summary>Without one of these, one looks into the engine bay from the side, and past the rear seat into the trunk.</summary>
    static readonly string[] nose = ["fender fl", "fender fr", "grille", "light fl", "light fr", "bumper front"], tail = ["seat rear", "lights back l", "lights back r"];

    internal const string Windshield = "windshield", RearWindow = "rear window";

    /// <summary>The panes that no door carries.</summary>
    internal static readonly string[] panes = [Windshield, RearWindow];

    /// <summary>Through panes of that opacity nobody sees a thing.</summary>
    const float Night = 0.95f;

    readonly List<MeshView> coveredViews = [];
    bool showsTrunk = true, showsCabin = true;

    /// <summary>One sees and hears through it.</summary>
    public bool HasBrokenPane
    {
        get
        {
            foreach (BreakOffCarPart one in car.breakOffCarParts)
                if (one.glass is { isBroken: true })
                    return true;
            return false;
        }
    }

    internal void ShowCovered()
    {
        // From below one sees more, and what the player brings something for is outlined through the hood.
        bool mayBeSeen = car.IsLifted || car.world.hero?.state.HoldsSomething() == true;
        bool seesEngine = mayBeSeen || !car.State.engineAttached || !IsShut(car.Doors.hood) || !AreOn(nose);
        if (seesEngine != car.State.engineShown) Show(car.Assembler!.Container.partsConfig.belowHood, car.State.engineShown = seesEngine);
        bool seesTrunk = mayBeSeen || !car.Doors.limitTrunkAngleBasedOnMusicSub || !IsShut(car.Doors.TrunkDoor) || !AreOn(tail);
        if (seesTrunk != showsTrunk) Show(car.Assembler!.Container.partsConfig.inTrunk, showsTrunk = seesTrunk);
        bool seesCabin = mayBeSeen || car.Seats.HasDriver || !car.State.allSideDoorsClosed || car.Colors.opacityOfPanes < Night || HasBrokenPane || !AreOn(panes);
        if (seesCabin != showsCabin) Show(car.Assembler!.Container.partsConfig.inCabin, showsCabin = seesCabin);
    }

    /// <summary>What came off must be seen; the rest is covered again at the next look.</summary>
    internal void UncoverAll()
    {
        Show(car.Assembler!.Container.partsConfig.belowHood, car.State.engineShown = true);
        Show(car.Assembler.Container.partsConfig.inTrunk, showsTrunk = true);
        Show(car.Assembler.Container.partsConfig.inCabin, showsCabin = true);
    }

    void Show(List<string> places, bool isSeen)
    {
        foreach (string place in places)
        {
            if (car.Assembler!.GetCurrentPart(place) is not { } part) continue;
            coveredViews.Clear();
            part.Object.GetInTree(coveredViews, includeInactive: true);
            foreach (MeshView view in coveredViews) view.Enabled = isSeen || !part.Flags.IsInstalled;
        }
    }

    bool AreOn(string[] places)
    {
        foreach (string place in places)
            if (!car.Assembler!.IsInstalledPlaceId(place))
                return false;
        return true;
    }

    /// <summary>All the way, and not on its way to the car.</summary>
    bool IsShut(DoorCarPart? lid) => lid is { Flags: { IsInstalled: true, isOpen: false }, door: { } hinge } && lid.Object.IsWithin(car.visibleRoot)
        && MathF.Abs(Quaternion.Dot(hinge.Transform.LocalRotation, hinge.closedAngles)) > 0.99999f;
}

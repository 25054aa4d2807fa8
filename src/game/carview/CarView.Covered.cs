namespace Kestrum;

/// <summary>What a closed hood, a lid or panes as dark as night cover need not be drawn: it is half of a car.</summary>
public sealed partial class CarView
{
    /// <summary>Without one of these, one looks into the engine bay from the side, and past the rear seat into the trunk.</summary>
    static readonly string[] nose = ["fender fl", "fender fr", "grille", "light fl", "light fr", "bumper front"], tail = ["seat rear", "lights back l", "lights back r"];

    static readonly string[] panes = ["windshield", "rear window"];

    /// <summary>Through panes of that opacity nobody sees a thing.</summary>
    const float Night = 0.95f;

    readonly List<MeshView> coveredViews = [];
    bool showsTrunk = true, showsCabin = true;

    void ShowCovered()
    {
        // From below one sees more, and what the player brings something for is outlined through the hood.
        bool mayBeSeen = IsLifted || GameWorld.Self.player is { } player && player.IsAlive() && player.state.HoldsSomething();
        bool seesEngine = mayBeSeen || !State.engineAttached || !IsShut(hood) || !AreOn(nose);
        if (seesEngine != State.engineShown) Show(Assembler!.Container.partsConfig.belowHood, State.engineShown = seesEngine);
        bool seesTrunk = mayBeSeen || !limitTrunkAngleBasedOnMusicSub || !IsShut(TrunkDoor) || !AreOn(tail);
        if (seesTrunk != showsTrunk) Show(Assembler!.Container.partsConfig.inTrunk, showsTrunk = seesTrunk);
        bool seesCabin = mayBeSeen || HasDriver || !State.allSideDoorsClosed || opacityOfPanes < Night || HasBrokenPane || !AreOn(panes);
        if (seesCabin != showsCabin) Show(Assembler!.Container.partsConfig.inCabin, showsCabin = seesCabin);
    }

    /// <summary>What came off must be seen; the rest is covered again at the next look.</summary>
    void UncoverAll()
    {
        Show(Assembler!.Container.partsConfig.belowHood, State.engineShown = true);
        Show(Assembler.Container.partsConfig.inTrunk, showsTrunk = true);
        Show(Assembler.Container.partsConfig.inCabin, showsCabin = true);
    }

    void Show(List<string> places, bool isSeen)
    {
        foreach (string place in places)
        {
            if (Assembler!.GetCurrentPart(place) is not { } part) continue;
            coveredViews.Clear();
            part.Object.GetInTree(coveredViews, includeInactive: true);
            foreach (MeshView view in coveredViews) view.Enabled = isSeen || !part.Flags.IsInstalled;
        }
    }

    bool AreOn(string[] places)
    {
        foreach (string place in places)
            if (!Assembler!.IsInstalledPlaceId(place))
                return false;
        return true;
    }

    /// <summary>All the way, and not on its way to the car.</summary>
    bool IsShut(DoorCarPart? lid) => lid is { Flags: { IsInstalled: true, isOpen: false }, door: { } hinge } && lid.Object.IsWithin(visibleRoot)
        && MathF.Abs(Quaternion.Dot(hinge.Transform.LocalRotation, hinge.closedAngles)) > 0.99999f;
}

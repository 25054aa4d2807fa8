namespace Kestrum;

/// <summary>Puts the guide's markers over the things they mean. The next one waits at the border while its thing is out of sight.</summary>
public sealed class AssemblingHelpUI : CanvasComponent, ILateFrame
{
    const float HandMoves = 0.135f, HandHolds = 0.345f;

    [Handed] readonly IWithWorkshop world = null!;
    [Handed] readonly IWithPlayer people = null!;
    [Authored] MarkerUI next = null!;

    /// <summary>Fuel, oil, antifreeze, washing fluid, and what one may as well do.</summary>
    [Authored] List<MarkerUI> others = [];
    [Authored] Dictionary<EStepHint, Sprite> icons = [];

    /// <summary>Open, half closed, closed.</summary>
    [Authored] List<Sprite> hand = [];

    readonly List<ClearOfMarkers> panels = [];
    readonly MarkerRoom room = new();
    float grabAnimationTimer;
    int grabAnimStep;
    Component? helpSystem;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void Init(AssemblingHelpSystem help)
    {
        helpSystem = help;
        FindPanels();
        Lead(help.nextCarPartMarker);
        others[0].Link(help.liquidFuelMarker, icons);
        others[1].Link(help.liquidOilMarker, icons);
        others[2].Link(help.liquidAntifreezeMarker, icons);
        others[3].Link(help.liquidWashingFluidMarker, icons);
        others[4].Link(help.otherwiseMarker, icons);
    }

    /// <summary>For whoever has only one thing to point at.</summary>
    public void Init(Component guide, AssemblingHelpMarker marker)
    {
        helpSystem = guide;
        FindPanels();
        Lead(marker);
        foreach (MarkerUI other in others) other.Object.Active = false;
        others.Clear();
    }

    public void LateFrame(float seconds)
    {
        if (!helpSystem.IsAlive() || Stage.Drawing.Camera is not { } camera) return;
        // Panels open over them, and one can see through those.
        if (people.attention?.IsFree(Holds.Mouse) == false)
        {
            next.Hide();
            foreach (MarkerUI other in others) other.Hide();
            return;
        }
        TickHandAnimation(seconds);
        room.Begin(Rect.Area.Size);
        next.LeaveThing(camera, room);
        foreach (MarkerUI other in others) other.LeaveThing(camera, room);
        if (world.assemblingScene is { isLedElsewhere: true } or { help: { IsOutOfMind: true } or { IsQuiet: true } }) next.Hide();
        else next.Place(camera, panels, room, waitsAtBorder: true);
        next.Animate(hand[grabAnimStep]);
        foreach (MarkerUI other in others)
        {
            other.Place(camera, panels, room, waitsAtBorder: false);
            other.Animate(hand[grabAnimStep]);
        }
    }

    /// <summary>Of each other the markers keep clear by themselves.</summary>
    void FindPanels()
    {
        Stage.Scenes.FindAll(panels, includeInactive: true);
        panels.RemoveAll(panel => panel.Object.IsWithin(Object));
    }

    void Lead(AssemblingHelpMarker marker)
    {
        world.assemblingScene!.nextMarker = marker;
        next.Link(marker, icons);
    }

    void TickHandAnimation(float seconds)
    {
        grabAnimationTimer += seconds;
        if (grabAnimationTimer < (grabAnimStep == 2 ? HandHolds : HandMoves)) return;
        grabAnimationTimer = 0;
        grabAnimStep = (grabAnimStep + 1) % hand.Count;
    }
}

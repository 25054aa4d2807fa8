namespace Kestrum;

/// <summary>Puts the guide's markers over the things they mean. The next one waits at the border while its thing is out of sight.</summary>
public sealed class AssemblingHelpUI : CanvasComponent, ILateFrame
{
    [Authored] MarkerUI next = null!;

    /// <summary>Fuel, oil, antifreeze, washing fluid.</summary>
    [Authored] List<MarkerUI> others = [];
    [Authored] Dictionary<EStepHint, Sprite> icons = [];

    AssemblingHelpSystem? helpSystem;

    /// <summary>After the camera has moved.</summary>
    public override int FrameOrder => 1100;

    public void Init(AssemblingHelpSystem help)
    {
        helpSystem = help;
        next.Link(help.nextCarPartMarker, icons);
        others[0].Link(help.liquidFuelMarker, icons);
        others[1].Link(help.liquidOilMarker, icons);
        others[2].Link(help.liquidAntifreezeMarker, icons);
        others[3].Link(help.liquidWashingFluidMarker, icons);
    }

    public void LateFrame(float seconds)
    {
        if (!helpSystem.IsAlive() || Stage.Drawing.Camera is not { } camera) return;
        next.Place(camera, waitsAtBorder: true);
        foreach (MarkerUI other in others) other.Place(camera, waitsAtBorder: false);
    }
}

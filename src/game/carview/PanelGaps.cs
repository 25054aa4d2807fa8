namespace Kestrum;

/// <summary>Between two panels it is dark. Where one of them is open or missing, light falls on the walls of that gap as on all else.</summary>
public sealed class PanelGaps(CarView car)
{
    readonly List<(MaterialChange Walls, MainCarPart? Part)> panels = [];

    internal void FindPanels()
    {
        panels.Clear();
        foreach (MeshView view in car.FindViews())
            if (view.Mesh?.Slots.Any(static slot => slot.Name == MeshPainter.Inside) == true)
                panels.Add((view.Change(MeshPainter.Inside), view.Object.GetUpwards<MainCarPart>()));
    }

    internal void Show()
    {
        bool isOpen = car.Doors.IsHoodOpen() || !car.State.allSideDoorsClosed;
        foreach ((MaterialChange walls, MainCarPart? part) in panels)
            walls.GapWidth = part is { Flags: { IsInstalled: false } or { isOpen: true } } || isOpen && part is not DoorCarPart ? 0 : null;
    }
}

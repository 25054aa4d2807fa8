/*
 * Show makes a cell for each vinyl on the car, save those of the older kind, and a pick is told
 * through OnDecalSelected with the vinyl that bears the cell's id. Picks are heard only while the
 * component is enabled.
 */
namespace Kestrum;

/// <summary>What sticks on this car already, to be taken up again.</summary>
public sealed class VinylsLibraryUI : Component
{
    const float Row = 170, MostRows = 4;

    [Authored] OptionsPickUI<SelectableCell> cells = new();

    /// <summary>Says that there is none.</summary>
    [Authored] SceneObject nothing = null!;

    /// <summary>As tall as what is in it.</summary>
    [Authored] Rect list = null!;

    DecalsManager vinyls = null!;

    public event Action<Vinyl>? OnDecalSelected;

    public void Show(DecalsManager vinyls)
    {
        this.vinyls = vinyls;
        Object.Active = true;
        cells.OnDisable();
        foreach (Vinyl vinyl in vinyls.ActiveVinyls)
        {
            if (vinyl.IsOlder) continue;
            SelectableCell cell = cells.AddOneCell(vinyl.Text == null ? 0 : 1);
            cell.ID = vinyl.Id;
            if (cell is WrittenVinylCell written) written.Show(vinyl);
            else if (cell is PictureCell pictured) pictured.Show(VinylsDB.LoadSprite(vinyl.Save.imageId ?? ""), "");
        }
        nothing.Active = cells.allOptions.Count == 0;
        // Three cells make a row of 170: 7 cells need 3 rows, which is 510, and from 10 on it
        // stays at 680.
        list.Size = list.Size with { Y = MathF.Min(MathF.Ceiling(cells.allOptions.Count / 3f), MostRows) * Row };
    }

    protected override void OnEnabled() => cells.OnSelectedNew += OnPicked;

    protected override void OnDisabled()
    {
        cells.OnSelectedNew -= OnPicked;
        cells.OnDisable();
    }

    void OnPicked()
    {
        if (cells.currentSelected is not SelectableCell { ID: var id }) return;
        // The id has been read by now, so the selection can be let go. If that vinyl has left the
        // car meanwhile, nothing is told.
        cells.NullSelected();
        foreach (Vinyl vinyl in vinyls.ActiveVinyls)
            if (vinyl.Id == id)
            {
                OnDecalSelected?.Invoke(vinyl);
                return;
            }
    }
}

namespace Kestrum;

/// <summary>What sticks on this car already, to be taken up again.</summary>
public sealed class VinylsLibraryUI : Component
{
    [Authored] OptionsPickUI<SelectableCell> cells = new();

    /// <summary>Says that there is none.</summary>
    [Authored] SceneObject nothing = null!;

    DecalsManager decals = null!;

    public event Action<Decal>? OnDecalSelected;

    public void Show(DecalsManager decals)
    {
        this.decals = decals;
        Object.Active = true;
        cells.OnDisable();
        foreach (Decal decal in decals.ActiveDecals)
        {
            if (decal.IsOlder) continue;
            SelectableCell cell = cells.AddOneCell(decal.Text == null ? 0 : 1);
            cell.ID = decal.Id;
            if (cell is WrittenVinylCell written) written.Show(decal);
            else if (cell is PictureCell pictured) pictured.Show(VinylsDB.LoadSprite(decal.Save.imageId ?? ""), "");
        }
        nothing.Active = cells.allOptions.Count == 0;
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
        cells.NullSelected();
        foreach (Decal decal in decals.ActiveDecals)
            if (decal.Id == id)
            {
                OnDecalSelected?.Invoke(decal);
                return;
            }
    }
}

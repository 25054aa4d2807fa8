namespace Kestrum;

/// <summary>What sticks on this car already, to be taken up again.</summary>
public sealed class VinylsLibraryUI : Component
{
    [Authored] OptionsPickUI<PictureCell> cells = new();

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
            PictureCell cell = cells.AddOneCell(0);
            cell.ID = decal.Id;
            cell.Show(decal.Text == null ? VinylsDB.LoadSprite(decal.Save.imageId ?? "") : null, decal.Text == null ? "" : Label.Plain(decal.Save.imageId ?? ""));
            cell.ShowState(isLocked: false, isOwned: false);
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
        if (cells.currentSelected is not PictureCell { ID: var id }) return;
        cells.NullSelected();
        foreach (Decal decal in decals.ActiveDecals)
            if (decal.Id == id)
            {
                OnDecalSelected?.Invoke(decal);
                return;
            }
    }
}

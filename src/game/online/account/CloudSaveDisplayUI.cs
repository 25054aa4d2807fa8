namespace Kestrum;

/// <summary>Two garages side by side, and the player says which one he goes on in.</summary>
public sealed class CloudSaveDisplayUI : Component
{
    public MyButton localDataSelectBtn = null!, cloudDataSelectBtn = null!, btnLater = null!;
    [Authored] GarageCard local = null!, cloud = null!;
    [Authored] LocalizedTextPrinter cloudTitle = null!;

    /// <summary>In place of the numbers of one that cannot be read.</summary>
    [Authored] SceneObject unreadable = null!, readable = null!;

    public void DisplaySaves(DataService here, CloudLoadedData there, bool isOther)
    {
        GlobalPlayerData own = here.GetData<GlobalPlayerData>()!;
        GlobalPlayerData? his = there.GetGPD();
        PlayerCarsData? ownCars = here.GetData<PlayerCarsData>(), hisCars = there.GetCarsData();
        cloudTitle.TranslatePrintNow(isOther ? "account_kept_garage" : "account_other");
        (readable.Active, unreadable.Active) = (there.IsReadable, !there.IsReadable);
        cloudDataSelectBtn.SetInteractable(there.IsReadable);
        local.Show(own, ownCars, DateTime.Now, his, hisCars);
        cloud.Show(his ?? new GlobalPlayerData(), hisCars, there.Document.Saved.LocalDateTime, own, ownCars);
        Object.Active = true;
    }

    public void Close() => Object.Active = false;
}

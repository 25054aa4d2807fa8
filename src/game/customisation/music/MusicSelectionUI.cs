namespace Kestrum;

/// <summary>All tunes of the player, and for those he has not found yet where they lie about.</summary>
public sealed class MusicSelectionUI : Component
{
    [Handed] readonly GameWorld world = null!;
    [Authored] Template cell = null!;
    [Authored] SceneObject list = null!;
    [Authored] Label title = null!;
    [Authored] MyButton btnChooseOwn = null!;

    readonly List<MusicCellUI> activeCells = new(12);
    InteriorSound sound = null!;

    public void Show(InteriorSound stereo)
    {
        sound = stereo;
        btnChooseOwn.OverrideMainCallback(() => MusicFolderUI.Open(Fill));
        Fill();
    }

    /// <summary>The one that plays, or would.</summary>
    public void ShowCurrent()
    {
        foreach (MusicCellUI one in activeCells) one.SetPlaying(one.config != null && one.config == sound.config);
    }

    void Fill()
    {
        foreach (MusicCellUI one in activeCells) one.Object.DestroyNow();
        activeCells.Clear();
        CarMusicDB db = world.musicDb;
        // His own come first, the newest on top.
        foreach (CarMusicConfig tune in db.userConfigs.AsEnumerable().Reverse().Concat(db.configs))
        {
            MusicCellUI made = cell.Spawn<MusicCellUI>(list)!;
            made.Show(tune, CarMusicDB.IsUnlocked(tune, sound.Data), PickCell);
            activeCells.Add(made);
        }
        title.Text = RLM.TranslateInsert("title_found_records", $"{db.configs.Count(tune => CarMusicDB.IsUnlocked(tune, sound.Data))}/{db.configs.Count}");
        ShowCurrent();
    }

    void PickCell(CarMusicConfig tune)
    {
        sound.SetConfig(tune);
        if (!sound.isActive) sound.Play();
        ShowCurrent();
    }
}

namespace Kestrum;

/// <summary>All tunes of the player, and for those he has not found yet where they lie about.</summary>
public sealed class MusicSelectionUI : Component, IEveryFrame
{
    /// <summary>Some bring thousands, and a row takes time to make: further ones come as soon as the last is seen.</summary>
    const int ShownAtOnce = 40;

    [Handed] readonly IWithTunes world = null!;
    [Authored] Template cell = null!;
    [Authored] SceneObject list = null!;
    [Authored] Label title = null!;
    [Authored] MyButton btnChooseOwn = null!;

    readonly List<MusicCellUI> activeCells = new(12);
    readonly List<CarMusicConfig> tunes = [];
    InteriorSound sound = null!;

    ScrollView View => field ??= list.GetUpwards<ScrollView>()!;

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

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (activeCells.Count > 0 && activeCells.Count < tunes.Count && activeCells[^1].Object.Get<Rect>()!.OnScreen.Max.Y > View.Rect.OnScreen.Min.Y) ShowMore();
    }

    void Fill()
    {
        foreach (MusicCellUI one in activeCells) one.Object.DestroyNow();
        activeCells.Clear();
        CarMusicDB db = world.musicDb;
        // His own come first, the newest on top.
        tunes.Clear();
        tunes.AddRange(db.userConfigs.AsEnumerable().Reverse().Concat(db.configs));
        title.Text = RLM.TranslateInsert("title_found_records", $"{db.configs.Count(tune => CarMusicDB.IsUnlocked(tune, sound.Data))}/{db.configs.Count}");
        ShowMore();
    }

    void ShowMore()
    {
        foreach (CarMusicConfig tune in tunes.Skip(activeCells.Count).Take(ShownAtOnce))
        {
            MusicCellUI made = cell.Spawn<MusicCellUI>(list)!;
            made.Show(tune, CarMusicDB.IsUnlocked(tune, sound.Data), PickCell);
            activeCells.Add(made);
        }
        ShowCurrent();
    }

    void PickCell(CarMusicConfig tune)
    {
        sound.SetConfig(tune);
        if (!sound.isActive) sound.Play();
        ShowCurrent();
    }
}

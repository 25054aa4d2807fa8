namespace Kestrum;

/// <summary>A finished car brings the next one. Comes as soon as the player has seen that one and heard what is said about it, and never after he has seen the new one in the garage.</summary>
[Needs<PopupWidget>]
public sealed class CarRewardPopup : Component
{
    const float SecondsBefore = 2, Pop = 0.15f, PopSeconds = 0.5f;

    [Authored] Label text = null!;
    [Authored] MyButton fine = null!;
    [Authored] Sprite picture = null!;

    /// <summary>Of the car itself.</summary>
    [Authored] Image photo = null!;

    PopupWidget Popup => Object.Get<PopupWidget>()!;

    [Handed] readonly GameWorld world = null!;

    List<string> Heard => world.ds.GetOrLoad<WorkshopSaves>().heard;

    /// <summary>Nobody has told him yet, and he has not found it by himself.</summary>
    public bool IsNews(ECarID car) => world.carsDb.meta.ContainsKey(car) && !Heard.Contains(NoteOf(car)) && CarsDataService.GetCarData(world, car) is { isPurchased: true, wasSeenInGarage: false, progress: 0 };

    public void ShowSoon(ECarID car)
    {
        text.Text = RLM.TranslateInsert("car_won", world.carsDb.meta[car].viewName);
        // Whoever has been there knows the way.
        if (!world.Data.gpd.tutorialData.afterRaceTutorDialogueFinished) text.Text += $" {RLM.Translate("car_won_way")}";
        Sprite? look = null;
        photo.Object.Active = world.unlockableCarsDb.TryGetIcon(car, ref look) && look != null;
        photo.Sprite = look;
        world.sm!.StartRoutine(WaitAndShow());

        IEnumerator<Wait> WaitAndShow()
        {
            while (WorldState.InteractionBlocked) yield return Wait.Frame; // what he has won this one by, he sees first
            yield return Wait.Seconds(SecondsBefore);
            while (world.assemblingScene?.tutor is { HasFilmToCome: true } || world.player!.state.flags.IsInCar || !world.attention!.IsFree(Holds.Mouse)) yield return Wait.Frame;
            Heard.Add(NoteOf(car));
            TellOfFirst();
            Popup.Show(picture);
            Popup.page.Show();
            world.sceneService.SaveGame(); // however the evening ends, nobody is told twice
            SoundManager.Inst?.Play(world.audioClipsDb.unveiled, loop: false);
            photo.Transform.PunchScale(new Vector3(Pop), PopSeconds, swings: 1);
        }
    }

    /// <summary>The one that has always stood there is his since he can finish a car.</summary>
    void TellOfFirst()
    {
        string note = NoteOf(GameConstants.DefaultCar);
        if (!world.Data.gpd.tutorialData.firstCarAssembleCompleted || Heard.Contains(note) || CarsDataService.GetCarData(world, GameConstants.DefaultCar) is not { wasSeenInGarage: false, progress: 0 }) return;
        Heard.Add(note);
        text.Text += $" {RLM.TranslateInsert("car_won_another", world.carsDb.meta[GameConstants.DefaultCar].viewName)}";
    }

    static string NoteOf(ECarID car) => $"won_{car}";

    protected override void OnStarted() => fine.AddMainCallback(Popup.Close);
}

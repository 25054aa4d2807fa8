namespace Kestrum;

/// <summary>A finished car brings the next one. Comes when the player has his hands free, and has driven his first car and brought it home.</summary>
[Needs<PopupWidget>]
public sealed class CarRewardPopup : Component
{
    const float SecondsBefore = 2;

    [Authored] Label text = null!;
    [Authored] MyButton fine = null!;
    [Authored] Sprite picture = null!;

    /// <summary>Of the car itself.</summary>
    [Authored] Image photo = null!;

    PopupWidget Popup => Object.Get<PopupWidget>()!;

    static GameWorld World => GameWorld.Self;

    public void ShowSoon(ECarID car)
    {
        text.Text = RLM.TranslateInsert("car_won", World.carsDb.meta[car].viewName);
        Sprite? look = null;
        photo.Object.Active = World.unlockableCarsDb.TryGetIcon(car, ref look) && look != null;
        photo.Sprite = look;
        World.sm!.StartRoutine(WaitAndShow());

        IEnumerator<Wait> WaitAndShow()
        {
            yield return Wait.Seconds(SecondsBefore);
            while (FirstDrive.IsToCome || World.mainCarView is { State.isInsideGarage: false } || World.player!.state.flags.IsInCar || !World.attention!.IsFree(Holds.Mouse)) yield return Wait.Frame;
            Popup.Show(picture);
            Popup.page.Show();
        }
    }

    protected override void OnStarted() => fine.AddMainCallback(Popup.Close);
}

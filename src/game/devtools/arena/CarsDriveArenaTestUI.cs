/*
 * Runs the arena's car list and buttons, and lets the cars come by on their own until somebody
 * acts. EveryFrame fills the list once the test knows its cars, reads the keys and then counts the
 * shown car's time in ShowAround. Keys, list and most buttons go through Choose, which ends the
 * tour by setting isTouched, acts, and marks the current car. When the test reports a new car, the
 * handler marks it, hands it to the kits panel and lets the tune go on.
 */
namespace Kestrum;

/// <summary>The list of cars beside the road, and what else one wants to try on them.</summary>
public sealed class CarsDriveArenaTestUI : Component, IEveryFrame
{
    [Handed] readonly IWithScenes world = null!;

    /// <summary>Until somebody drives or chooses, all cars come by, one after the other.</summary>
    const float SecondsForEach = 6, SecondsWithMusic = 10, Drives = 3; // km/h

    public CarsDriveArenaTest test = null!;
    public KitsTestPanelUI kitsPanel = null!;
    public MyButton btnNextCar = null!, btnPrevCar = null!, btnOpenDoor = null!, btnOpenTrunk = null!, btnOpenHood = null!, btnKits = null!, btnMusic = null!, btnReturnToMenu = null!;
    [Authored] OptionsPickUI<PictureCell> cars = new();

    bool isTouched, hasMusic;
    float onShow;
    ECarID cameByItself;

    public void EveryFrame(float seconds)
    {
        if (cars.allOptions.Count == 0 && test.Cars.Count > 0) Fill();
        if (Stage.Input.WasPressed(Key.E)) Choose(test.NextCar);
        if (Stage.Input.WasPressed(Key.Q)) Choose(test.PrevCar);
        if (test.Car is not { } car) return;
        // hasMusic follows the stereo, not the button, so a tune that starts or stops by other
        // means is noticed here too.
        if (car.Stereo.interiorSound.isActive != hasMusic) btnMusic.SetChosen(hasMusic = !hasMusic);
        if (!isTouched) ShowAround(car, seconds);
    }

    protected override void OnStarted()
    {
        btnNextCar.AddMainCallback(() => Choose(test.NextCar));
        btnPrevCar.AddMainCallback(() => Choose(test.PrevCar));
        btnOpenDoor.AddMainCallback(OpenDoors);
        btnOpenHood.AddMainCallback(() => Do(static car => car.Doors.ToggleHoodOpen()));
        btnOpenTrunk.AddMainCallback(() => Do(static car => car.Doors.ToggleTrunkOpen()));
        btnKits.AddMainCallback(() => Choose(kitsPanel.Toggle));
        btnMusic.AddMainCallback(PlayInEach);
        btnReturnToMenu.AddMainCallback(() => world.sceneService.LoadMainMenuScene(skipLoading: false));
        test.NewCarSpawned += OnNewCarSpawned;
    }

    protected override void OnDestroyed() => test.NewCarSpawned -= OnNewCarSpawned;

    void Fill()
    {
        foreach (ECarID id in test.Cars)
        {
            PictureCell cell = cars.AddOneCell(0);
            cell.ID = id.ToString();
            cell.Show(null, cell.ID);
        }
        // The first car counts as one that came by itself; otherwise ShowAround could take it for
        // somebody's choice and end the tour at once.
        cameByItself = test.Cars[0];
        cars.OnSelectedNew += () => Choose(() => test.ChooseCar(Enum.Parse<ECarID>(cars.currentSelected!.ID)));
        Mark();
    }

    void ShowAround(CarView car, float seconds)
    {
        // A current car other than cameByItself was chosen elsewhere. The tour's own step sets
        // both below, so it does not end itself.
        isTouched = MathF.Abs(car.Quorv.speed) > Drives || test.currentCar != cameByItself;
        onShow += seconds;
        if (onShow < (hasMusic ? SecondsWithMusic : SecondsForEach) || isTouched) return;
        if (MusicControlsUI.IsOpen)
        {
            isTouched = true;
            return;
        }
        test.NextCar();
        cameByItself = test.currentCar;
        Mark();
    }

    void Choose(Action act)
    {
        isTouched = true;
        act();
        Mark();
    }

    void Mark()
    {
        onShow = 0;
        if (cars.allOptions.Find(cell => cell.ID == test.currentCar.ToString()) is { } cell && cell != cars.currentSelected) cars.SetSelected(cell);
    }

    void OnNewCarSpawned(CarView car)
    {
        Mark();
        kitsPanel.InitForCar(test);
        // This must come before the next EveryFrame, which would see a silent stereo and set
        // hasMusic to off.
        if (hasMusic) Play(car);
    }

    /// <summary>The cars come by again, now each with the same tune, to hear and see what it does to them.</summary>
    void PlayInEach()
    {
        if (test.Car is not { } car) return;
        // With music on, a press stops both tune and tour; with none, it starts the tour again
        // from this car. hasMusic itself changes only in EveryFrame.
        isTouched = hasMusic;
        (onShow, cameByItself) = (0, test.currentCar);
        if (hasMusic) car.Stereo.interiorSound.Stop();
        else Play(car);
    }

    static void Play(CarView car)
    {
        car.Stereo.interiorSound.ChooseUsualTune();
        car.Stereo.interiorSound.Play();
    }

    void OpenDoors() => Do(static car =>
    {
        if (car.Doors.AnyDoorOpen()) car.Doors.CloseAllDoors();
        else car.Doors.OpenAllDoorExceptHood();
    });

    /// <summary>
    /// While a car is being replaced there is none to act on; the press still ends the tour.
    /// </summary>
    void Do(Action<CarView> act) => Choose(() =>
    {
        if (test.Car is { } car && car.IsAlive()) act(car);
    });
}

namespace Kestrum;

/// <summary>The list of cars beside the road, and what else one wants to try on them.</summary>
public sealed class CarsDriveArenaTestUI : Component, IEveryFrame
{
    /// <summary>Until somebody drives or chooses, all cars come by, one after the other.</summary>
    const float SecondsForEach = 6, Drives = 3; // km/h

    public CarsDriveArenaTest test = null!;
    public KitsTestPanelUI kitsPanel = null!;
    public MyButton btnNextCar = null!, btnPrevCar = null!, btnOpenDoor = null!, btnOpenTrunk = null!, btnOpenHood = null!, btnKits = null!, btnReturnToMenu = null!;
    [Authored] OptionsPickUI<PictureCell> cars = new();

    bool isTouched;
    float onShow;
    ECarID cameByItself;

    public void EveryFrame(float seconds)
    {
        if (cars.allOptions.Count == 0 && test.Cars.Count > 0) Fill();
        if (Stage.Input.WasPressed(Key.E)) Choose(test.NextCar);
        if (Stage.Input.WasPressed(Key.Q)) Choose(test.PrevCar);
        if (!isTouched && test.Car is { } car) ShowAround(car, seconds);
    }

    protected override void OnStarted()
    {
        btnNextCar.AddMainCallback(() => Choose(test.NextCar));
        btnPrevCar.AddMainCallback(() => Choose(test.PrevCar));
        btnOpenDoor.AddMainCallback(OpenDoors);
        btnOpenHood.AddMainCallback(() => Do(static car => car.ToggleHoodOpen()));
        btnOpenTrunk.AddMainCallback(() => Do(static car => car.ToggleTrunkOpen()));
        btnKits.AddMainCallback(() => Choose(kitsPanel.Toggle));
        btnReturnToMenu.AddMainCallback(() => GameWorld.Self.sceneService.LoadMainMenuScene(skipLoading: false));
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
        cameByItself = test.Cars[0];
        cars.OnSelectedNew += () => Choose(() => test.ChooseCar(Enum.Parse<ECarID>(cars.currentSelected!.ID)));
        Mark();
    }

    void ShowAround(CarView car, float seconds)
    {
        isTouched = MathF.Abs(car.Quorv.speed) > Drives || test.currentCar != cameByItself;
        onShow += seconds;
        if (onShow < SecondsForEach || isTouched) return;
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
    }

    void OpenDoors() => Do(static car =>
    {
        if (car.AnyDoorOpen()) car.CloseAllDoors();
        else car.OpenAllDoorExceptHood();
    });

    void Do(Action<CarView> act) => Choose(() =>
    {
        if (test.Car is { } car && car.IsAlive()) act(car);
    });
}

namespace Kestrum;

/// <summary>A host with his races, and all about the one that is chosen.</summary>
public sealed class CareerLevelPanelUI : Component, IEveryFrame
{
    [Authored] Image heroIcon = null!;
    [Authored] Label levelName = null!, lvlText = null!;
    [Authored] Template raceCell = null!;
    [Authored] SceneObject parentRect = null!;
    [Authored] RacePreviewUI preview = null!;
    [Authored] RaceLooks looks = null!;
    [Authored] Label fuelCostText = null!, otherCar = null!;
    [Authored] LocalizedTextPrinter playBlockedText = null!;

    /// <summary>What the others come in, where nothing more urgent is to be said.</summary>
    [Authored] SceneObject othersCars = null!;

    /// <summary>What the button and its key do, which is to help whose car is not done yet.</summary>
    [Authored] LocalizedTextPrinter playText = null!, keyText = null!;
    [Authored] List<SceneObject> cost = [];

    /// <summary>On the button to the host while he has something new to say.</summary>
    [Authored] SceneObject news = null!;

    public MyButton playBtn = null!, mendBtn = null!, dialogBtn = null!, freeBtn = null!;

    readonly List<CareerRaceCell> buttons = [];
    GameWorld world = null!;
    LevelMeta meta = null!;
    LevelData data = null!;
    int shownEnergy;

    /// <summary>Whoever has pressed his way through a talk may press once too often: so many seconds long that only shows him the button.</summary>
    const double PressesOn = 0.9;
    double asksUntil;

    /// <summary>A race that was chosen already is pressed once more.</summary>
    public event Action? OnPlayCalled;

    public int CurrentRaceInd { get; private set; }
    public RaceMeta CurrentRace => meta.raceMetas[CurrentRaceInd];
    bool IsOpen => data.IsRaceOpen(CurrentRaceInd);
    public bool IsCarReady => PlayersCar.FindReady(world) != ECarID.None;

    public void Show(GameWorld world, LevelMeta levelMeta, LevelData saved, int levelIndex, int race)
    {
        (this.world, meta, data) = (world, levelMeta, saved);
        heroIcon.Sprite = meta.characterIcon;
        levelName.Text = RLM.Translate(meta.locationName);
        lvlText.Text = $"{RLM.Translate(meta.hostName)} · {RLM.Translate("level")} {levelIndex + 1} {RLM.Translate("races")} {saved.CountWon()}/{meta.raceMetas.Count}";
        for (int i = 0; i < Math.Max(meta.raceMetas.Count, buttons.Count); i++)
        {
            if (i == buttons.Count) AddCell(i);
            buttons[i].Object.Active = i < meta.raceMetas.Count;
            if (buttons[i].Object.Active) buttons[i].Show(meta.raceMetas[i], saved.races[i], saved.IsRaceOpen(i), looks);
        }
        SetSelected(race);
        ShowNews();
    }

    public void ShowNews() => news.Active = HostTalks.HasNews(meta, data);

    public void SetSelected(int race)
    {
        (CurrentRaceInd, asksUntil) = (race, 0);
        foreach (CareerRaceCell cell in buttons) cell.btn.SetChosen(cell.raceInd == race);
        preview.Show(CurrentRace, data.races[race], looks);
        ShowWayIn();
    }

    /// <summary>Whatever keeps him from racing says so, and how to change it.</summary>
    public void ShowWayIn()
    {
        ECarID car = PlayersCar.FindReady(world);
        bool isReady = car != ECarID.None, hasEnergy = CareerRaces.HasEnergy(world, CurrentRace);
        string? refusal = !IsOpen ? "race_locked" : !isReady ? "car_not_ready" : !hasEnergy ? "race_no_energy" : null;
        List<string> missing = [], loose = [];
        if (refusal == null)
        {
            var places = CarsDataService.GetCarPartsStates(world, car).states;
            (missing, loose) = (MissingParts.Of(places), MissingParts.Loose(places));
        }
        mendBtn.Object.Active = missing.Count + loose.Count > 0;
        playBlockedText.Object.Active = refusal != null || mendBtn.Object.Active;
        othersCars.Active = !playBlockedText.Object.Active;
        if (refusal != null) playBlockedText.TranslatePrintNow(refusal);
        else if (missing.Count > 0) playBlockedText.TranslatePrintWithReplace("race_parts_missing", MissingParts.Name(missing, world.carsDb.configs[car], most: 2));
        else if (loose.Count > 0) playBlockedText.TranslatePrintWithReplace("marker_screw", MissingParts.Name(loose, world.carsDb.configs[car], most: 2));
        playText.TranslatePrintNow(playText.textIdOnAwake = !isReady ? "race_to_workshop" : IsOpen ? "race_go" : meta.raceMetas[data.NextRace()].racePathSceneName);
        // The car he builds may lie in boxes still; then he takes another one of his.
        otherCar.Object.Active = isReady && car != world.Data.gpd.carId;
        if (otherCar.Object.Active) otherCar.Text = $"· {world.carsDb.meta[car].ShortName}";
        keyText.TranslatePrintNow(keyText.textIdOnAwake = isReady ? "orders_begin" : "race_to_workshop");
        foreach (SceneObject sign in cost) sign.Active = isReady && world.Data.IsEnergyShortFor(CurrentRace.energyCost);
        fuelCostText.Text = CurrentRace.energyCost.ToString(RLM.Culture);
        shownEnergy = world.Data.gpd.playerEnergyPoints;
    }

    /// <summary>Whoever wants to a race that is not open yet is brought to the one that he has to win before.</summary>
    public void ChooseOpenRace()
    {
        if (!IsOpen) SetSelected(data.NextRace());
    }

    public void FocusRace(bool asksFirst = false)
    {
        asksUntil = asksFirst ? Stage.Clock.RealSeconds + PressesOn : 0;
        Stage.Interface.Focus.Take(buttons[CurrentRaceInd].Object.Get<Button>());
    }

    /// <summary>Energy comes back while he waits here.</summary>
    public void EveryFrame(float seconds)
    {
        if (world.Data.gpd.playerEnergyPoints != shownEnergy) ShowWayIn();
    }

    protected override void OnEnabled() => Stage.Interface.Focus.Changed += OnFocus;
    protected override void OnDisabled() => Stage.Interface.Focus.Changed -= OnFocus;

    void AddCell(int race)
    {
        CareerRaceCell cell = raceCell.Spawn<CareerRaceCell>(parentRect)!;
        (cell.Object.Name, cell.raceInd) = ($"race {race + 1}", race);
        cell.btn.AddMainCallback(() => RacePicked(cell));
        buttons.Add(cell);
    }

    /// <summary>By mouse and finger a press only chooses; by keys the focus has chosen already.</summary>
    void RacePicked(CareerRaceCell cell)
    {
        if (cell.raceInd != CurrentRaceInd || !Stage.Interface.Focus.IsVisible) SetSelected(cell.raceInd);
        else if (Stage.Clock.RealSeconds < asksUntil)
        {
            asksUntil = 0;
            Stage.Interface.Focus.PointAt(playBtn.Object.Get<Button>());
        }
        else if (IsOpen || !IsCarReady) OnPlayCalled?.Invoke();
        else
        {
            ChooseOpenRace();
            FocusRace(); // and he sees what he is about to start
        }
    }

    void OnFocus(Control? control)
    {
        if (control?.Object.Get<CareerRaceCell>() is { } cell && buttons.Contains(cell) && cell.raceInd != CurrentRaceInd) SetSelected(cell.raceInd);
    }
}

namespace Kestrum;

/// <summary>
/// Where the player makes a car his own. A list of what can be different, and a page for each; the car itself shows what is
/// tried. A new page is a <see cref="TuningPage"/> with a line in ui/tuning/tuning.jsonc.
/// </summary>
public sealed class DecalsUI : CanvasUI
{
    [Handed] readonly GameWorld world = null!;
    [Authored] MyButton returnBtn = null!, aloneBtn = null!;
    [Authored] StatsUIUpdater owned = null!;
    [Authored] LocalizedTextPrinter title = null!;

    /// <summary>What gives way to a page that needs the whole screen.</summary>
    [Authored] SceneObject menu = null!;
    [Authored] List<TuningTab> tabs = [];

    /// <summary>Beside lists and pages the player turns the camera about the car.</summary>
    [Authored] CameraUIInput turning = null!;

    /// <summary>They go on whatever page is open, so that one sees how all of it looks together.</summary>
    [Authored] Toggle lightsStay = null!, smokeStays = null!;

    /// <summary>Asked before something is lost that was tried and not paid for.</summary>
    [Authored] SceneObject question = null!;
    [Authored] MyButton dropBtn = null!, goOnBtn = null!;

    /// <summary>In meters, so that all of the car is seen between list and page.</summary>
    const float Distance = 6f;

    const float FaintGlare = 0.1f;

    /// <summary>Of the screen's width: what the list takes and what the pages take, with room to breathe.</summary>
    const float List = 475, Page = 640;

    /// <summary>Degrees by which the camera looks past the car, which stands between them, and over it: below it are only tabs.</summary>
    static readonly Vector2 aside = new(-4, 4);

    readonly List<TuningPage> wide = new(1);

    [NotAuthored] public CarView Car { get; private set; } = null!;
    [NotAuthored] public MenuCameraController? Camera { get; private set; }

    public bool LightsStayOn => Object.Active && lightsStay.IsOn;
    public bool SmokeStaysOn => Object.Active && smokeStays.IsOn && CanSmoke;

    /// <summary>A color that was taken along from one page to another.</summary>
    [NotAuthored] public CarPartColor? Sample { get; set; }

    /// <summary>Runs when the player is done.</summary>
    [NotAuthored] public Action? ReturnCallback;

    public void Show(CarView car, MenuCameraController? camera)
    {
        (Car, Camera, turning.camera) = (car, camera, camera);
        camera?.aside = aside;
        ShowWholeCar();
        Object.Active = true;
        if (car.protectCollider is { Size: var size }) camera?.between = (new Vector2(size.X, size.Z), new Vector2(List, canvas!.Rect.Area.Size.X - Page) / canvas.Rect.Area.Size.X);
        owned.Init(world);
        menu.Active = true;
        foreach (TuningTab tab in tabs) tab.Refresh(car);
        SetGlare(isFull: false);
        if (LightsStayOn) car.Lights.ForceTurnOnLights();
        if (SmokeStaysOn) car.Burnout.StartBurningOut();
        TuningTab? first = tabs.Find(static tab => tab.IsOpen) ?? tabs.Find(static tab => tab.CanOpen);
        first?.Open();
    }

    /// <summary>What was tried and not paid for is gone.</summary>
    public void Hide()
    {
        question.Active = false;
        foreach (TuningTab tab in tabs) tab.Close();
        if (Car.IsAlive())
        {
            foreach (TuningTab tab in tabs) tab.page.Forget();
            SetGlare(isFull: true);
            if (LightsStayOn) Car.Lights.ForceTurnOffLights();
            if (SmokeStaysOn) Car.Burnout.StopBurningOut();
        }
        Camera?.between = null;
        Object.Active = false;
    }

    /// <summary>From one corner back to all of the car, on the side where the camera is.</summary>
    public void ShowWholeCar() => Camera?.SetTargetCoords(Camera.GetTargetCoords() with { Z = Distance });

    /// <summary>Who chooses a grille or a bumper must see it between the headlights; who chooses these sees all of them.</summary>
    public void SetGlare(bool isFull) => Car.Quorv.Lights?.Glare = isFull ? 1 : FaintGlare;

    /// <summary>A page takes the list's place, or gives it back.</summary>
    public void SetWide(TuningPage page, bool isWide, string? titleId = null)
    {
        if (isWide) MiscUtils.SafeAdd(wide, page);
        else wide.Remove(page);
        menu.Active = wide.Count == 0;
        title.TranslatePrintNow(titleId ?? "tuning_title");
    }

    bool CanSmoke => Car.Assembler?.Progress.AllWheelsInstalled() == true;
    bool IsOpen<T>() where T : TuningPage => tabs.Exists(static tab => tab is { IsOpen: true, page: T });

    protected override void OnCreated()
    {
        returnBtn.AddMainCallback(OnReturn);
        dropBtn.AddMainCallback(() => ReturnCallback?.Invoke());
        goOnBtn.AddMainCallback(GoOn);
        aloneBtn.AddMainCallback(() =>
        {
            if (Camera is { } camera) CarAlone.Begin(Object, camera);
        });
        lightsStay.Changed.Add(isOn =>
        {
            if (!IsOpen<LightsPage>()) Car.Lights.SwitchLights(isOn);
        });
        smokeStays.Changed.Add(isOn =>
        {
            if (IsOpen<SmokePage>()) return;
            if (isOn) Car.Burnout.StartBurningOut();
            else Car.Burnout.StopBurningOut();
        });
    }

    void OnReturn()
    {
        if (question.Active)
        {
            GoOn();
            return;
        }
        foreach (TuningTab tab in tabs)
            if (tab.IsOpen && tab.StepBack())
                return;
        if (!tabs.Exists(IsUnpaid))
        {
            ReturnCallback?.Invoke();
            return;
        }
        question.Active = true;
        Stage.Interface.Focus.Take(goOnBtn.Object.Get<Button>());
    }

    void GoOn()
    {
        question.Active = false;
        tabs.Find(IsUnpaid)?.GoTo();
    }

    static bool IsUnpaid(TuningTab tab) => tab.page.IsUnpaid;
}

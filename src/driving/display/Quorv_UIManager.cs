namespace Kestrum;

/// <summary>Speed, gear, revs and nitro of the car that the player drives.</summary>
public sealed class Quorv_UIManager : Component, ILateFrame
{
    /// <summary>An image that fills up with a value.</summary>
    [Authored]
    public sealed class SpeedOMeter
    {
        /// <summary>Of the engine's limit: some turn twice as high as others.</summary>
        public LimitedValue rangedValue = new(0, 1, 0, 1);
        public Image fillImage = null!;

        public void Operate(float value) => fillImage.Fill = rangedValue.GetValue(value);
    }

    const float RedFrom = 0.9f;

    [NotAuthored] public Quorv_CarController? car;

    /// <summary>Scenes can have it hidden while the player sits in no car.</summary>
    public SceneObject? dashboard;
    public SpeedOMeter speedometer = new();

    /// <summary>Only for those who use it.</summary>
    public SceneObject? lever;

    public NitroGauge nitro = new();
    public Label? speedText, RPMText, gearText;

    /// <summary>The revs turn this colour when it is high time to shift.</summary>
    public Color usual = Color.White, shiftNow = Color.White;

    int speed = -1, rpm = -1;
    string gear = "";

    protected override void OnEnabled() => Quorv_Events.Event_OnQuorvUISpawned(this);
    protected override void OnDisabled() => Quorv_Events.Event_OnQuorvUIDestroyed(this);

    public void LateFrame(float seconds)
    {
        Quorv_SceneManager scene = Quorv_SceneManager.Instance;
        Quorv_CarController? now = scene.activePlayerVehicle;
        car = now.IsAlive() && now.IsRunning ? now : null;
        if (scene.disableUIWhenNoPlayerVehicle && dashboard != null && dashboard.Active != (car != null)) dashboard.Active = car != null;
        if (car == null) return;

        float revs = car.engineRPM / car.maxEngineRPM;
        speedometer.Operate(revs);
        speedometer.fillImage.Color = revs >= RedFrom ? shiftNow : usual;
        Show(speedText, ref speed, car.speed);
        Show(RPMText, ref rpm, car.engineRPM);
        bool hasLever = car.Gearbox is { Selector: not null };
        if (lever != null && lever.Active != hasLever) lever.Active = hasLever;
        nitro.Show(car);
        string name = GearOf(car);
        if (name == gear || gearText == null) return;
        gearText.Text = gear = name;
    }

    static void Show(Label? label, ref int shown, float value)
    {
        int whole = Math.Abs((int)MathF.Round(value));
        if (whole == shown || label == null) return;
        shown = whole;
        label.Text = whole.ToString();
    }

    internal static string GearOf(Quorv_CarController car)
    {
        if (car.Inputs is { handBrakeForced: true }) return "P";
        if (car.Gearbox is { reverseGearEngaged: true }) return "R";
        // Between two gears it would only flash up.
        if (car.Gearbox is { neutralGearEngaged: true, shiftingNow: false }) return "N";
        if (car.direction != 1) return "R";
        return gears[Math.Min(car.currentGear, gears.Length - 1)];
    }

    static readonly string[] gears = ["1", "2", "3", "4", "5", "6", "7", "8"];
}

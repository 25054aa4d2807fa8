namespace Kestrum;

/// <summary>Tells the driver why his car is about to lose its power, or has just lost it.</summary>
public sealed class WarningLamps : Component, IEveryFrame
{
    const float LittleLeft = 0.2f;

    /// <summary>Whoever steps on it and hardly moves, in km/h, for so many seconds has forgotten why, or never read it.</summary>
    const float HardlyMoves = 15, InVain = 1.2f;

    internal enum Level { Fine, Soon, Now }

    /// <summary>Of an engine that nothing cools, or nothing oils.</summary>
    enum Heat { Fine, Uncooled, Warm, Hot, Boils }

    /// <summary>For one thing that no engine runs without.</summary>
    [Authored]
    public sealed class Warning
    {
        public SceneObject lamp = null!;
        public Image icon = null!;

        /// <summary>Said when the power goes.</summary>
        public string message = "";
        internal Level level;
        internal bool isTold;
    }

    [Handed] readonly IWithAttention world = null!;

    public Warning fuel = new(), oil = new(), heat = new(), battery = new();

    /// <summary>Beside the lamp for the heat.</summary>
    public UIWidget degrees = null!;
    public Color soon, now;
    bool isNitroTold;
    Heat toldHeat;
    float inVain;

    public void EveryFrame(float seconds)
    {
        // Across his place at the finish nobody reads why the engine gives up: he is told when he drives on.
        if (world.attention?.IsFree(Holds.Mouse) == false) return;
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        CarView? view = WorldState.IgnoreCarLiquidsForStats ? null : car.Object.Get<CarView>();
        CarData? data = view?.carData;
        bool runs = car.engineRunning;
        inVain = runs && MathF.Abs(car.speed) < HardlyMoves && MathF.Abs(car.throttleInput_P) > 0.5f ? inVain + seconds : 0;
        if (inVain > InVain)
        {
            // Once for each time that he tries.
            inVain = float.NegativeInfinity;
            fuel.isTold = oil.isTold = battery.isTold = false;
            if (toldHeat > Heat.Uncooled) toldHeat = Heat.Uncooled; // which takes no power yet, so it would be the wrong reason
        }
        ECarLiquidType inPanel = view != null ? CarUpkeep.MostNeeded(view) : ECarLiquidType.None;
        Show(fuel, LevelOf(data?.liquidFuel.amount01, CarUpkeep.Low), runs, inPanel == ECarLiquidType.Fuel);
        Show(oil, LevelOf(data?.liquidOil.amount01, CarUpkeep.Low), runs, inPanel == ECarLiquidType.Oil);
        Show(battery, LevelOf(data?.batteryCharge, CarUpkeep.Critical), runs);
        bool wantsNitro = car is { nosInput_P: >= 0.5f, OtherAddonsManager.Nos: { isInstalled: true, amount: <= 0 } };
        if (wantsNitro && !isNitroTold) Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate("drive_no_nitro"));
        isNitroTold = wantsNitro;
        ShowHeat(data == null ? null : view, runs, inPanel == ECarLiquidType.AntiFreeze);
    }

    static Level LevelOf(float? left, float weakAt) => left <= weakAt ? Level.Now : left < LittleLeft ? Level.Soon : Level.Fine;

    /// <summary>What stands in the panel of jobs, in the same words, is not said beside it.</summary>
    void Show(Warning warning, Level level, bool runs, bool isInPanel = false)
    {
        Light(warning, level);
        bool isWeak = runs && level == Level.Now;
        if (isWeak && !warning.isTold && !isInPanel) Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate(warning.message));
        warning.isTold = isWeak;
    }

    void Light(Warning warning, Level level)
    {
        if (warning.level == level) return;
        warning.level = level;
        warning.lamp.Active = level != Level.Fine;
        warning.icon.Color = level == Level.Now ? now : soon;
    }

    void ShowHeat(CarView? car, bool runs, bool isInPanel)
    {
        float celsius = car?.State.engineTemperature ?? 0;
        Light(heat, celsius >= CarUpkeep.TemperatureOfSteam ? Level.Now : celsius > CarUpkeep.TemperatureOfWarning ? Level.Soon : Level.Fine);
        if (heat.level != Level.Fine) degrees.ShowDegrees(celsius, heat.icon.Color);
        Heat next = runs && car != null ? HeatOf(car, celsius) : Heat.Fine;
        if (next > toldHeat && !(isInPanel && next <= Heat.Warm) && !(next == Heat.Uncooled && IsBeingBuilt(car!))) Quorv_Events.Event_OnQuorvUIInformer(About(next, car!));
        toldHeat = next;
    }

    /// <summary>Then his home calls him back with a list of all that is missing.</summary>
    static bool IsBeingBuilt(CarView car) => car is { Assembler.IsCarAssembled: false, Tanks.LostForAntifreeze: not null };

    static Heat HeatOf(CarView car, float celsius) =>
        celsius >= CarUpkeep.TemperatureMax ? Heat.Boils
        : celsius >= CarUpkeep.TemperatureOfSteam ? Heat.Hot
        : car.State.isInsideGarage || !CarUpkeep.LacksAntifreeze(car) ? Heat.Fine
        : celsius > CarUpkeep.TemperatureOfWarning ? Heat.Warm
        : Heat.Uncooled; // at the door he can still turn round

    string About(Heat next, CarView car) => next switch
    {
        Heat.Boils => RLM.Translate("drive_boils"),
        Heat.Hot when !CarUpkeep.LacksAntifreeze(car) => RLM.Translate(oil.message),
        Heat.Hot when car.Tanks.LostForAntifreeze != null => RLM.Translate("drive_no_coolant_tank"),
        Heat.Hot => RLM.Translate(heat.message),
        _ => CarUpkeep.InWords(ECarLiquidType.AntiFreeze, car),
    };
}

namespace Kestrum;

/// <summary>Tells the driver why his car is about to lose its power, or has just lost it.</summary>
public sealed class WarningLamps : Component, IEveryFrame
{
    const float LittleLeft = 0.2f, Warm = 90;

    /// <summary>Whoever steps on it and hardly moves, in km/h, for so many seconds has forgotten why, or never read it.</summary>
    const float HardlyMoves = 15, InVain = 1.2f;

    internal enum Level { Fine, Soon, Now }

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

    public Warning fuel = new(), oil = new(), heat = new(), battery = new();
    public Color soon, now;
    bool isNitroTold, isCoolingTold;
    float inVain;

    public void EveryFrame(float seconds)
    {
        if (Quorv_SceneManager.Instance.activePlayerVehicle is not { } car || !car.IsAlive()) return;
        CarView? view = car.Object.Get<CarView>();
        CarData? data = WorldState.IgnoreCarLiquidsForStats ? null : view?.carData;
        bool runs = car.engineRunning;
        inVain = runs && MathF.Abs(car.speed) < HardlyMoves && MathF.Abs(car.throttleInput_P) > 0.5f ? inVain + seconds : 0;
        if (inVain > InVain)
        {
            // Once for each time that he tries.
            inVain = float.NegativeInfinity;
            fuel.isTold = oil.isTold = heat.isTold = battery.isTold = false;
        }
        Show(fuel, LevelOf(data?.liquidFuel.amount01, CarUpkeep.Low), runs);
        Show(oil, LevelOf(data?.liquidOil.amount01, CarUpkeep.Low), runs);
        Show(battery, LevelOf(data?.batteryCharge, CarUpkeep.Critical), runs);
        float degrees = data == null ? 0 : view!.State.engineTemperature;
        bool wantsNitro = car is { nosInput_P: >= 0.5f, OtherAddonsManager.Nos: { isInstalled: true, amount: <= 0 } };
        if (wantsNitro && !isNitroTold) Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate("drive_no_nitro"));
        isNitroTold = wantsNitro;
        MainCarPart? lostTank = view?.Tanks.tankAntiFreeze?.carPart is { Flags.IsInstalled: false } tank ? tank : null;
        bool isDry = data?.liquidAntifreeze.amount01 <= CarUpkeep.Critical;
        // At the door he can still turn round.
        bool isLeaving = runs && (lostTank != null || isDry) && view is { State.isInsideGarage: false };
        if (isLeaving && !isCoolingTold) Quorv_Events.Event_OnQuorvUIInformer(lostTank != null ? RLM.TranslateInsert("race_parts_missing", RLM.Translate(lostTank.nameId)) : RLM.Translate("drive_no_antifreeze"));
        isCoolingTold = isLeaving;
        string whyHot = lostTank != null ? "drive_no_coolant_tank" : isDry ? heat.message : oil.message;
        Show(heat, degrees >= CarUpkeep.TemperatureOfSteam ? Level.Now : degrees > Warm ? Level.Soon : Level.Fine, runs, whyHot);
    }

    static Level LevelOf(float? left, float weakAt) => left <= weakAt ? Level.Now : left < LittleLeft ? Level.Soon : Level.Fine;

    void Show(Warning warning, Level level, bool runs, string? message = null)
    {
        if (warning.level != level)
        {
            warning.level = level;
            warning.lamp.Active = level != Level.Fine;
            warning.icon.Color = level == Level.Now ? now : soon;
        }
        bool isWeak = runs && level == Level.Now;
        if (isWeak && !warning.isTold) Quorv_Events.Event_OnQuorvUIInformer(RLM.Translate(message ?? warning.message));
        warning.isTold = isWeak;
    }
}

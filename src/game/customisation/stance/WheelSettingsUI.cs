/*
 * Turns sliders into a Stance of the car and shows what the Stance made of them, beside the sale
 * of the pro wheels. Init has to run before the panel is used: it makes the Stance for the car
 * shown and fills the controls from it. After that a moved slider goes through Set, which corrects
 * the slider and writes its label, while a purchase pays, records, refreshes the buttons and
 * saves.
 */
namespace Kestrum;

/// <summary>The panel with which a car is lowered, widened and leaned on its wheels.</summary>
public sealed class WheelSettingsUI : Component
{
    [Authored] Dictionary<EStance, Slider> sliders = [];
    [Authored] Dictionary<EStance, Label> values = [];
    [Authored] MyButton resetToDefaultBtn = null!;
    [Authored] Toggle limitSteeringToggle = null!;

    /// <summary>The dressing of wheels that were bought: first it is for sale, then it goes on and off.</summary>
    [Authored] MyButton btnPurchaseProWheels = null!;
    [Authored] LocalizedTextPrinter proWheelsCost = null!;
    [Authored] Toggle btnSetProWheels = null!;

    Stance? stance;
    CarView car = null!;
    MenuCameraController? camera;

    [Handed] readonly GameWorld world = null!;

    /// <param name="shown">The car.</param>
    /// <param name="by">What looks at it, to show what was bought.</param>
    public void Init(CarView shown, MenuCameraController? by = null)
    {
        (car, camera) = (shown, by);
        stance = new Stance(car);
        TryShowProWheelsUI();
        limitSteeringToggle.SetQuietly(stance.TurnsLess);
        ShowAll();
    }

    protected override void OnCreated()
    {
        foreach ((EStance value, Slider slider) in sliders) slider.Changed.Add(share => Set(value, share));
        resetToDefaultBtn.AddMainCallback(ResetToDefault);
        limitSteeringToggle.Changed.Add(isOn => stance?.TurnsLess = isOn);
        btnPurchaseProWheels.AddMainCallback(PurchaseProWheels);
        btnSetProWheels.Changed.Add(isOn => car.Assembler!.ProWheels.ToggleProWheels(isOn));
    }

    void TryShowProWheelsUI()
    {
        car.Assembler!.ProWheels.CheckProWheelsState(fullCheck: true, out bool purchased, out bool installed);
        bool canHave = car.State.hasProUpgradeableWheels;
        // Ownership outweighs what the car can have: once purchased, the toggle shows and the
        // offer goes, whatever canHave says.
        btnPurchaseProWheels.Object.Active = canHave && !purchased;
        btnSetProWheels.Object.Active = purchased;
        btnSetProWheels.SetQuietly(installed);
        proWheelsCost.TranslatePrintWithReplace("stance_pro_for", world.economy.proWheelsCost.ToString("N0", RLM.Culture));
    }

    void PurchaseProWheels()
    {
        // Paying comes first, so that a refusal leaves the car and its wheels as they were.
        if (!world.purse.TryPay(world.economy.proWheelsCost, RLM.Translate("stance_pro")))
        {
            Refusal.Money(world, RLM.Translate("stance_pro"), world.economy.proWheelsCost);
            return;
        }
        SoundManager.Inst?.Play(world.audioClipsDb.carPurchaseSoundId, loop: false);
        car.Assembler!.ProWheels.SetProWheelsPurchased(purchased: true, installed: true);
        // This makes the toggle active, so it comes after the purchase is recorded and before the
        // toggle takes the focus.
        TryShowProWheelsUI();
        Stage.Interface.Focus.Take(btnSetProWheels);
        world.sceneService.SaveGame();
        Unveiling.Begin(Object, car, camera, RLM.Translate("stance_pro"), isWholeCar: false);
    }

    void Set(EStance value, float share)
    {
        if (stance == null) return;
        // The Stance may settle on another value than the slider asked for; the slider is then
        // moved to that value.
        if (stance.Set(value, share) is var became && became != share) sliders[value].SetQuietly(became);
        Write(value);
    }

    void ResetToDefault()
    {
        stance?.ResetToDefault();
        ShowAll();
    }

    void ShowAll()
    {
        foreach ((EStance value, Slider slider) in sliders)
        {
            slider.SetQuietly(stance!.Get(value));
            Write(value);
        }
    }

    void Write(EStance value)
    {
        // Rounded before the sign is chosen, so -0.4 becomes a plain 0 without a minus. A length
        // of 3 is written with a plus, an angle of 3 without one, and -2 has its minus in both.
        int shown = (int)MathF.Round(stance!.Shown(value));
        bool isAngle = value is EStance.CamberFront or EStance.CamberRear;
        string number = $"{(shown < 0 ? "−" : !isAngle && shown > 0 ? "+" : "")}{Math.Abs(shown)}";
        values[value].Text = isAngle ? $"{number}°" : RLM.TranslateInsert("unit_centimeters", number);
    }
}

namespace Kestrum;

/// <summary>The panel with which a car is lowered, widened and leaned on its wheels.</summary>
public sealed class WheelSettingsUI : Component
{
    [Authored] Dictionary<EStance, Slider> sliders = [];
    [Authored] Dictionary<EStance, Label> values = [];
    [Authored] MyButton resetToDefaultBtn = null!;
    [Authored] Toggle limitSteeringToggle = null!;

    Stance? stance;

    public void Init(CarView car)
    {
        stance = new Stance(car);
        limitSteeringToggle.SetQuietly(stance.TurnsLess);
        ShowAll();
    }

    protected override void OnCreated()
    {
        foreach ((EStance value, Slider slider) in sliders) slider.Changed.Add(share => Set(value, share));
        resetToDefaultBtn.AddMainCallback(ResetToDefault);
        limitSteeringToggle.Changed.Add(isOn => stance?.TurnsLess = isOn);
    }

    void Set(EStance value, float share)
    {
        if (stance == null) return;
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
        int shown = (int)MathF.Round(stance!.Shown(value));
        bool isAngle = value is EStance.CamberFront or EStance.CamberRear;
        string number = $"{(shown < 0 ? "−" : !isAngle && shown > 0 ? "+" : "")}{Math.Abs(shown)}";
        values[value].Text = isAngle ? $"{number}°" : RLM.TranslateInsert("unit_centimeters", number);
    }
}

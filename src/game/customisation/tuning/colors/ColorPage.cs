namespace Kestrum;

/// <summary>Something of a car gets another color.</summary>
public abstract class ColorPage : TuningPage
{
    [Authored] protected HueColorPicker picker = null!;

    /// <summary>Takes the color along, and lays it down on another page.</summary>
    [Authored] MyButton? readBtn, writeBtn;

    /// <summary>From where one sees best what changes: yaw and pitch in degrees, distance, and how far above the middle. Zero shows all of the car from the player's side.</summary>
    [Authored] Vector4 view;

    /// <summary>What is tried now.</summary>
    protected abstract CarPartColor Tried { get; }

    /// <summary>The car wears what is tried.</summary>
    protected abstract void Apply();

    /// <summary>Sliders and picker show what is tried.</summary>
    protected virtual void ShowValues() => picker.SetColor(Tried.color);

    protected override void Begin()
    {
        if (view != default) Screen.Camera?.SetTargetCoords(view);
        else Screen.ShowWholeCar();
        writeBtn?.SetInteractable(Screen.Sample != null);
        ShowValues();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        picker.ColorUpdated += OnColorUpdated;
        readBtn?.AddMainCallback(SampleColor);
        writeBtn?.AddMainCallback(WriteColor);
    }

    protected void Change()
    {
        HasTried();
        Apply();
    }

    void OnColorUpdated(Color color)
    {
        Tried.color = color with { A = Tried.color.a };
        Change();
    }

    protected virtual void SampleColor()
    {
        Screen.Sample = new CarPartColor();
        Screen.Sample.CopyFrom(Tried);
        writeBtn?.SetInteractable(true);
    }

    /// <summary>How clear it is stays its own.</summary>
    protected virtual void WriteColor()
    {
        if (Screen.Sample is not { } sample) return;
        (Tried.color, Tried.smoothness, Tried.metallic) = ((Color)sample.color with { A = Tried.color.a }, sample.smoothness, sample.metallic);
        ShowValues();
        Change();
    }
}

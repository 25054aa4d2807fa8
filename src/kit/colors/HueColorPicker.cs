namespace Kestrum;

/// <summary>Picks a colour: its hue on a strip, and how strong and bright it is on a square.</summary>
public sealed class HueColorPicker : Component
{
    public HuePick hue = null!;
    public SVPick sv = null!;

    Vector3 hsv = Vector3.One;

    /// <summary>The player has changed it.</summary>
    public event Action<Color>? ColorUpdated;

    /// <summary>Without telling anybody.</summary>
    public void SetColor(Color rgb)
    {
        hsv = rgb.ToHsv();
        hue.SetValue(hsv.X);
        sv.SetValue(hsv.Y, hsv.Z);
        sv.ShowHue(hsv.X);
    }

    public void ClearEventListeners() => ColorUpdated = null;

    public void ShowAndClear()
    {
        ClearEventListeners();
        Object.Active = true;
    }

    protected override void OnStarted()
    {
        hue.ValueUpdatedCallback = picked =>
        {
            sv.ShowHue(picked);
            Take(hsv with { X = picked });
        };
        sv.ValueUpdatedCallback = picked => Take(new Vector3(hsv.X, picked.X, picked.Y));
        sv.Confirmed ??= () => Stage.Interface.Focus.Take(hue);
    }

    void Take(Vector3 picked)
    {
        hsv = picked;
        ColorUpdated?.Invoke(Hsv.ToColor(hsv));
        SoundManager.Inst?.Tick();
    }
}

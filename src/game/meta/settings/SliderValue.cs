namespace Kestrum;

/// <summary>Writes a slider's value beside it, such as 80 for eighty percent.</summary>
[Needs<Slider>]
public sealed class SliderValue : Component
{
    public Label label = null!;

    /// <summary>What the ends of the slider stand for.</summary>
    public Vector2 shown = new(0, 100);
    public int decimals;

    Slider Slider => Object.Get<Slider>()!;

    /// <summary>After it was set quietly.</summary>
    public void Refresh() => Show(Slider.Value);

    protected override void OnEnabled()
    {
        Slider.Changed.Add(Show);
        RLM.OnUpdateAllTexts += Rewrite;
        Refresh();
    }

    protected override void OnDisabled()
    {
        Slider.Changed.Remove(Show);
        RLM.OnUpdateAllTexts -= Rewrite;
    }

    void Rewrite(int language) => Refresh();

    /// <summary>Who heard of the change before may have put the slider somewhere else.</summary>
    void Show(float _) =>
        label.Text = float.Lerp(shown.X, shown.Y, (Slider.Value - Slider.Min) / (Slider.Max - Slider.Min)).ToString($"F{decimals}", RLM.Culture);
}

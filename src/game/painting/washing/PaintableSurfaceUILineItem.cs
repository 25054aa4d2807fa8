/*
 * Shows one surface's cleanliness: its change event rewrites percentage and bar and sets fresh to
 * 1, which the frames then fade out.
 */
namespace Kestrum;

/// <summary>How clean one thing is. What has just changed lights up.</summary>
public sealed class PaintableSurfaceUILineItem : Component, IEveryFrame
{
    const float FadesPerSecond = 2;

    [Authored] Label nameLabel = null!, progressLabel = null!;
    [Authored] Image progress = null!;
    [Authored] Color changed;

    Color usual;
    float fresh;

    public void Bind(PaintableSurface surface)
    {
        usual = nameLabel.Color;
        nameLabel.Text = RLM.Translate(surface.ShownName);
        surface.OnDirtinessChanged += UpdateDisplay;
        UpdateDisplay(surface);
        // Undoes the 1 that UpdateDisplay just set, so binding lights nothing up.
        fresh = 0;
    }

    public void EveryFrame(float seconds)
    {
        if (fresh < 0.001f) return;
        // Exponential, so frame rate hardly matters: about 14% remains after a second.
        fresh *= MathF.Exp(-FadesPerSecond * seconds);
        nameLabel.Color = progressLabel.Color = Color.Mix(usual, changed, fresh);
    }

    void UpdateDisplay(PaintableSurface surface)
    {
        // Rounded down: 0.9996 shows 99.9, not 100.0.
        progressLabel.Text = RLM.TranslateInsert("unit_percent", (MathF.Floor(surface.Cleanliness * 1000) / 10).ToString("0.0", RLM.Culture));
        progress.Fill = surface.Cleanliness;
        fresh = 1;
    }
}

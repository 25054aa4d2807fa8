namespace Kestrum;

/// <summary>Shows the tones of what plays as eight bars.</summary>
public sealed class MusicEqualizerWidget : Component, IEveryFrame
{
    // A sixteenth of a bar more or less nobody sees, but each would be drawn anew.
    const float Step = 1 / 16f;

    [MainField, Authored] List<Image> bars = [];

    public void EveryFrame(float seconds)
    {
        for (int band = 0; band < bars.Count; band++)
        {
            float height = MathF.Max(MathF.Round(InteriorSound.valuesAggegated[band] / Step) * Step, Step);
            if (bars[band].Fill != height) bars[band].Fill = height;
        }
    }
}

namespace Kestrum;

/// <summary>One stat of a car. Beside another one, green is what it gains and red what it lacks.</summary>
public sealed class CarStatsUIBar : Component, IEveryFrame
{
    const float Seconds = 0.3f;

    [Authored] Image fillMain = null!, fillOther = null!;
    [Authored] Label text = null!;

    /// <summary>Says in figures what it gains or lacks.</summary>
    [Authored] Label? change;
    [Authored] Color better, worse;

    (float Main, float Other, float Number) from, to;
    float elapsed = Seconds;
    int written = -1;

    /// <summary>Shares of the longest bar, and the number that this one has beside it.</summary>
    public void Show(float value, float compared, float longest)
    {
        float number = value * longest;
        from = (fillMain.Fill, fillOther.Fill, written < 0 ? number / 2 : written);
        to = (Math.Min(value, compared), Math.Max(value, compared), number);
        fillOther.Color = value >= compared ? better : worse;
        elapsed = 0;
        int gain = (int)MathF.Round(number) - (int)MathF.Round(compared * longest);
        change?.Color = fillOther.Color;
        change?.Text = gain == 0 ? "" : string.Create(RLM.Culture, $"{(gain > 0 ? '+' : '\u2212')}{Math.Abs(gain)}");
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (elapsed >= Seconds) return;
        elapsed += Stage.Clock.RealFrameSeconds;
        float share = Ease.OutCubic.At(Math.Min(elapsed / Seconds, 1));
        fillMain.Fill = float.Lerp(from.Main, to.Main, share);
        fillOther.Fill = float.Lerp(from.Other, to.Other, share);
        int number = (int)MathF.Round(float.Lerp(from.Number, to.Number, share));
        if (number == written) return;
        written = number;
        text.Text = number.ToString(RLM.Culture);
    }
}

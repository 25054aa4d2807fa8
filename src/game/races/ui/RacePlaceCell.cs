namespace Kestrum;

/// <summary>One of those who race, in the column of their places.</summary>
public sealed class RacePlaceCell : CanvasComponent
{
    const int Longest = 9999; // tenths of a second
    const float SecondsToSlide = 0.32f;

    static readonly string?[] gaps = new string[2 * Longest + 1];

    public Label place = null!, racerName = null!, gap = null!;
    public SceneObject plate = null!, tape = null!;
    public Color ink;

    float from, to, elapsed = SecondsToSlide, arrived;

    [NotAuthored] public IRaceCar? Target { get; private set; }

    public void Take(IRaceCar racer, bool isPlayer)
    {
        (Target, racerName.Text, elapsed, arrived) = (racer, racer.racerName, SecondsToSlide, 0);
        (plate.Active, tape.Active) = (!isPlayer, isPlayer);
        if (isPlayer) place.Color = racerName.Color = ink;
        gap.Object.Active = !isPlayer;
    }

    public void SetPlace(string number, float height, bool atOnce)
    {
        place.Text = number;
        (from, to, elapsed) = (Rect.Place.Y, height, atOnce ? SecondsToSlide : 0);
        if (atOnce) Rect.Place = Rect.Place with { Y = height };
    }

    /// <summary>He is through: from now on it is his time that counts.</summary>
    public void SetArrived(float time)
    {
        if (arrived == time) return;
        (arrived, gap.Text) = (time, UIUtils.GetTimeAsStr(time));
    }

    /// <summary>In seconds, below 0 for whoever is ahead; no number is not shown.</summary>
    public void SetGap(float seconds)
    {
        if (float.IsNaN(seconds))
        {
            gap.Text = "";
            return;
        }
        int tenths = Math.Clamp((int)MathF.Round(seconds * 10), -Longest, Longest);
        gap.Text = gaps[tenths + Longest] ??= (tenths / 10f).ToString("+0.0;−0.0;0.0", RLM.Culture);
    }

    public void Slide(float seconds)
    {
        if (elapsed >= SecondsToSlide) return;
        elapsed = MathF.Min(elapsed + seconds, SecondsToSlide);
        float share = elapsed / SecondsToSlide;
        Rect.Place = Rect.Place with { Y = float.Lerp(from, to, 1 - (1 - share) * (1 - share)) };
    }
}

namespace Kestrum;

/// <summary>Shows a time in minutes, seconds and hundredths. It changes in every frame, so its digits are made only once.</summary>
public sealed class RaceClock : Component
{
    static readonly string[] pairs = [.. Enumerable.Range(0, 100).Select(static number => $"{number:00}")];
    static readonly string[] numbers = [.. Enumerable.Range(0, 100).Select(static number => $"{number}")];

    public Label minutes = null!, seconds = null!, hundredths = null!;

    public void Show(float time)
    {
        int all = (int)(MathF.Max(time, 0) * 100);
        (minutes.Text, seconds.Text, hundredths.Text) = (numbers[Math.Min(all / 6000, 99)], pairs[all / 100 % 60], pairs[all % 100]);
    }
}

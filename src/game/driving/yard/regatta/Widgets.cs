namespace Kestrum;

public interface ITimeProvider
{
    float GetTimeSec();
    bool IsStopped();
}

/// <summary>Minutes, seconds and hundredths. Its digits are made only once, since they change in every frame.</summary>
public sealed class WidgetTimer : Component, IEveryFrame
{
    static readonly string[] pairs = [.. Enumerable.Range(0, 100).Select(static number => $"{number:00}")];

    ITimeProvider? _timer;

    public Label minutes = null!, seconds = null!, hundredths = null!;

    public void SetTimer(ITimeProvider timer) => _timer = timer;
    public void Reset() => _timer = null;

    public void EveryFrame(float frame)
    {
        if (_timer == null || _timer.IsStopped()) return;
        int all = (int)(_timer.GetTimeSec() * 100);
        (minutes.Text, seconds.Text, hundredths.Text) = (pairs[Math.Min(all / 6000, 99)], pairs[all / 100 % 60], pairs[all % 100]);
    }
}

/// <summary>"3 / 8".</summary>
public sealed class WidgetProgress : Component
{
    public Label text = null!;

    public void ShowProgressPoints(int done, int all) => text.Text = $"{done} / {all}";
}

/// <summary>What it is about, for as long as one needs to read it.</summary>
public sealed class GameDescription : Component
{
    Routine? hiding;

    public Label title = null!, description = null!;
    public SceneObject panel = null!;

    public void ShowTitleAndDescription(string title, string description, float displayDuration)
    {
        (this.title.Text, this.description.Text) = (title, description);
        panel.Active = true;
        hiding?.Stop();
        hiding = StartRoutine(HideAfter(displayDuration));
    }

    public void HideAll() => panel.Active = false;

    IEnumerator<Wait> HideAfter(float seconds)
    {
        yield return Wait.Seconds(seconds);
        hiding = null;
        HideAll();
    }
}

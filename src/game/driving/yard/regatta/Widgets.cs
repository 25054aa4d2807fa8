namespace Kestrum;

/// <summary>A clock that a widget shows.</summary>
public interface ITimeProvider
{
    float GetTimeSec();
    bool IsStopped();
}

/// <summary>Minutes, seconds and hundredths, as races write them. Its digits are made only once, since they change in every frame.</summary>
public sealed class WidgetTimer : Component, IEveryFrame
{
    const int Minute = 6000; // hundredths of a second

    static readonly string[] pairs = [.. Enumerable.Range(0, 100).Select(static number => $"{number:00}")], withColon = [.. Enumerable.Range(0, 100).Select(static number => $"{number}:")];

    ITimeProvider? _timer;

    public Label minutes = null!, seconds = null!, hundredths = null!;

    public void SetTimer(ITimeProvider timer) => _timer = timer;
    public void Reset() => _timer = null;

    public void EveryFrame(float frame)
    {
        if (_timer == null || _timer.IsStopped()) return;
        int all = (int)(_timer.GetTimeSec() * 100);
        (minutes.Text, seconds.Text, hundredths.Text) = (withColon[Math.Min(all / Minute, 99)], pairs[all / 100 % 60], pairs[all % 100]);
    }
}

/// <summary>A text that lights up when what it says has changed.</summary>
public abstract class TextOutputWidget : Component
{
    const float AnimTime = 0.2f;

    Routine? _sequence;

    public Label text = null!;

    /// <summary>Of good news and of bad ones; and of none.</summary>
    public Color good, bad, usual = Color.White;

    protected void Animate(Color color)
    {
        _sequence?.Stop();
        _sequence = StartRoutine(ThereAndBack(color));
    }

    protected override void OnEnabled() => text.Color = usual;

    IEnumerator<Wait> ThereAndBack(Color color)
    {
        for (float time = 0; time < 2 * AnimTime; time += Stage.Clock.FrameSeconds)
        {
            text.Color = Color.Mix(usual, color, 1 - MathF.Abs(time / AnimTime - 1));
            yield return Wait.Frame;
        }
        text.Color = usual;
    }
}

/// <summary>"3 / 8".</summary>
public sealed class WidgetProgress : TextOutputWidget
{
    public void ShowProgressPoints(int done, int all) => text.Text = $"{done} / {all}";

    public void UpdateProgressPoints(int done, int all)
    {
        ShowProgressPoints(done, all);
        Animate(good);
    }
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

/// <summary>Who came through the last gate before whom.</summary>
public sealed class WidgetRacePlaces : Component
{
    public SceneObject panel = null!;
    public List<Label> names = [];

    /// <summary>Of the player's line.</summary>
    public Color own, others;

    public void Clear() => panel.Active = false;

    public void Show(List<string> order, int place)
    {
        panel.Active = order.Count > 1;
        for (int i = 0; i < names.Count; i++)
        {
            int at = RegattaField.ShownIn(i, names.Count, place, order.Count);
            names[i].Object.Active = at < order.Count;
            if (at < order.Count) (names[i].Text, names[i].Color) = ($"{at + 1}  {order[at]}", at + 1 == place ? own : others);
        }
    }
}

/// <summary>Something that went wrong, for a moment.</summary>
public sealed class WidgetShowMessage : Component
{
    const float Fades = 1;

    public Label text = null!;
    public CanvasGroup group = null!;

    Routine? fading;

    public void ShowPenaltyMsg(string msg, float seconds = 0.8f)
    {
        text.Text = msg;
        fading?.Stop();
        fading = StartRoutine(Fade(seconds));
    }

    /// <summary>It speaks of something that is over.</summary>
    public void Hide()
    {
        fading?.Stop();
        group.Alpha = 0;
    }

    protected override void OnEnabled() => group.Alpha = 0;

    IEnumerator<Wait> Fade(float after)
    {
        group.Alpha = 1;
        yield return Wait.Seconds(after);
        for (float left = Fades; left > 0; left -= Stage.Clock.FrameSeconds)
        {
            group.Alpha = left / Fades;
            yield return Wait.Frame;
        }
        group.Alpha = 0;
    }
}

/// <summary>What is still to be won.</summary>
public sealed class WidgetReward : TextOutputWidget
{
    public Image sign = null!;

    /// <summary>Through what is lost.</summary>
    public SceneObject stroke = null!;
    public Color toWin, lost;

    /// <param name="until">When it is gone.</param>
    public void ShowTotalReward(int amount, string until) => Show($"{amount.ToString("N0", RLM.Culture)}  < {until}", isLost: false);
    public void Zero() => Show("-", isLost: false);

    public void Lose()
    {
        if (stroke.Active) return;
        Show(text.Text, isLost: true);
        Animate(bad);
    }

    void Show(string what, bool isLost)
    {
        (text.Text, stroke.Active) = (what, isLost);
        text.Color = sign.Color = usual = isLost ? lost : toWin;
    }
}

/// <summary>Where the player came in.</summary>
public sealed class WidgetFinalPlace : Component
{
    const float Jumps = 0.8f;

    public SceneObject panel = null!;
    public Label placeText = null!, msg = null!;

    public void ShowPlace(string place, string about)
    {
        (panel.Active, placeText.Text, msg.Text) = (true, place, about);
        placeText.Transform.PunchScale(new Vector3(0.3f), Jumps);
    }

    public void Hide() => panel.Active = false;
}

/// <summary>What the winner of a regatta gets.</summary>
public sealed class WidgetFinalWin : Component
{
    public Label textReward = null!;

    public void SetReward(int totalReward) => textReward.Text = $"+{totalReward.ToString("N0", RLM.Culture)}";
}

/// <summary>Knows how long one still waits for the others.</summary>
public interface IPlayersWaitProvider
{
    (int Present, int Needed) GetPlayers();
    float TimeLeft();
}

/// <summary>How many are in, and how long the last one still needs.</summary>
public sealed class WidgetWaitingPlayers : Component, IEveryFrame
{
    IPlayersWaitProvider? _src;
    int _sec = -1;
    (int, int) _count;

    public SceneObject panel = null!;
    public Label textProgress = null!, textTime = null!;

    public void InitTracking(IPlayersWaitProvider source)
    {
        (_src, _sec, _count) = (source, -1, default);
        EveryFrame(0);
    }

    public void Reset()
    {
        _src = null;
        panel.Active = false;
    }

    public void EveryFrame(float seconds)
    {
        if (_src == null) return;
        int left = (int)MathF.Ceiling(_src.TimeLeft());
        (int Present, int Needed) count = _src.GetPlayers();
        panel.Active = count.Present < count.Needed;
        if (left != _sec) textTime.Text = RLM.TranslateInsert("regatta_under_way", $"{left}");
        _sec = left;
        if (count == _count) return;
        _count = count;
        textProgress.Text = $"{count.Present}/{count.Needed}";
        textProgress.Transform.PunchScale(new Vector3(0.02f), 0.38f, 10);
    }
}

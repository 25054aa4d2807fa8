using System.Globalization;

namespace Kestrum;

/// <summary>A picture with a bar that fills while something is made ready.</summary>
public sealed class InterSceneLoading : Component, IProgress<float>, IChecked
{
    // When a scene is there, its first picture is still to be tried out.
    const float WhenLoaded = 0.6f;

    // Nobody knows how long the next piece takes, but a bar that stands looks like a game that does: so it always goes on a little.
    const float SecondsToCatchUp = 0.3f, SecondsToGo = 5;

    /// <summary>Once the bar is full.</summary>
    [NotAuthored] public Action? LoadedCallback;

    /// <summary>Seconds that the bar takes at least, so that it can be seen.</summary>
    public float minLoadTime = 0.5f;

    /// <summary>All that is to be seen.</summary>
    [Authored] Rect _sheet = null!;
    [Authored] Image _progressBar = null!;
    [Authored] Label _progressText = null!;

    /// <summary>Where the way leads, and something worth knowing on it.</summary>
    [Authored] LocalizedTextPrinter? _destination, _tip;

    /// <summary>Says that a night lies between, or the light would seem to jump.</summary>
    [Authored] SceneObject _nextDay = null!;

    /// <summary>What one sees there, by the name of the goal.</summary>
    [Authored] Image? _picture;
    [Authored] Dictionary<string, Sprite> _pictures = [];

    /// <summary>Texts to choose a tip from, and the one that a new player reads before he can know what they speak of.</summary>
    [Authored] List<string> _tips = [];
    [Authored] string _firstWords = "";

    /// <summary>Only for who has run low on tea once: nobody else knows yet what it is for.</summary>
    [Authored] List<string> _tipsAboutTea = [];

    /// <summary>Not for who plays by finger.</summary>
    [Authored] List<string> _tipsAboutKeys = [];

    [Handed] readonly IWithSaves world = null!;

    Routine? _loading;
    float ready = 1;
    int shown = -1;

    /// <summary>The one that stays on the screen until the next scene stands.</summary>
    public static InterSceneLoading? Current { get; private set; }

    public void Show() => Object.Active = true;
    public void Hide() => Object.Active = false;

    public void Load()
    {
        StopLoading();
        _loading = StartRoutine(Fill());
    }

    public void StopLoading()
    {
        _loading?.Stop();
        _loading = null;
    }

    /// <summary>Shows itself, and from here on how far the next scene is, until that is shown.</summary>
    /// <param name="goal">Mostly the name of that scene.</param>
    public async Task Accompany(string goal, bool isNextDay = false)
    {
        _nextDay.Active = isNextDay;
        if (_destination != null) _destination.textIdOnAwake = $"loading_{goal}";
        _destination?.TranslatePrintNow($"loading_{goal}");
        if (_pictures.TryGetValue(goal, out Sprite? picture)) _picture?.Sprite = picture;
        if (_tip != null && world.ds.GetOrLoad<TipsRead>().Next(TipsForHim(), _firstWords) is { } tip) _tip.TranslatePrintNow(tip);
        if (!Object.Active && _picture?.Sprite is { } wanted) await wanted.GetReady(Stage.Interface.ScreenSize);
        Leave();
        ready = 0;
        Current = this;
        Stage.Drawing.IsCovered = true;
        Stage.Interface.Cover = Object.Get<Canvas>();
        Stage.Scenes.Keep(Object);
        Show();
        Load();
    }

    /// <summary>What lies below is drawn again, and shows once somebody pulls away what this returns.</summary>
    public Rect Uncover()
    {
        StopLoading();
        ShowShare(1);
        Stage.Drawing.IsCovered = false;
        Stage.Interface.Cover = null;
        return _sheet;
    }

    /// <summary>The next scene has taken over.</summary>
    public static void Leave()
    {
        if (Current.IsAlive())
        {
            Current.Hide(); // or it would be drawn once more, and its picture come back to stay
            if (Current._picture?.Sprite is { } seen) Current.Stage.Interface.Forget(seen);
            Current.Object.Destroy();
        }
        Current = null;
    }

    public void Report(float share) => ready = Math.Max(ready, share * WhenLoaded);

    protected override void OnDisabled()
    {
        if (Current != null && Current != this) return;
        Stage.Drawing.IsCovered = false;
        Stage.Interface.Cover = null;
    }

    IEnumerator<Wait> Fill()
    {
        float share = 0;
        while (true)
        {
            ShowShare(share);
            if (share >= 1) break;
            yield return Wait.Frame;
            float seconds = Stage.Clock.RealFrameSeconds;
            share = ready < 1 ? share + Math.Max((ready - share) / SecondsToCatchUp, (1 - share) / SecondsToGo) * seconds : Math.Min(share + seconds / minLoadTime, 1);
        }
        yield return Wait.Frame;
        LoadedCallback?.Invoke();
    }

    List<string> TipsForHim() =>
    [
        .. _tips,
        .. world.Data.gpd?.tutorialData.knowsEnergy == true ? _tipsAboutTea : [],
        .. Stage.Input.Device == InputDevice.Touch ? [] : _tipsAboutKeys,
    ];

    void ShowShare(float share)
    {
        _progressBar.Fill = share;
        int percent = Math.Clamp((int)MathF.Round(share * 99), 0, 99);
        if (percent != shown) _progressText.Text = percent.ToString(CultureInfo.InvariantCulture);
        shown = percent;
    }

    void IChecked.Check(Complaints complaints)
    {
        foreach (string tip in _tips.Concat(_tipsAboutTea).Concat(_tipsAboutKeys).Append(_firstWords).Where(static tip => tip != "")) RLM.CheckText(complaints, "tips", tip);
    }
}

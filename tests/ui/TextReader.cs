using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Somebody who reads a screen in one language after the other, and minds what is cut, squeezed or lies on something else. English is the measure: what is so there is meant.</summary>
sealed class TextReader
{
    const float Smallest = 0.72f, Slack = 3, LeastOverlap = 0.12f;

    readonly Stage stage;
    readonly ELanguage[] languages;
    readonly HashSet<string> known = [];

    public TextReader(Stage stage, ELanguage[] languages)
    {
        (this.stage, this.languages) = (stage, languages);
        stage.Interface.Resize(new Vector2(1024, 600));
    }

    public List<string> Faults { get; } = [];
    public int Count { get; private set; }

    public void Read(string place)
    {
        Count++;
        Dictionary<string, string> usual = Look(ELanguage.English);
        foreach (ELanguage language in languages.Where(one => one != ELanguage.English))
            foreach ((string label, string fault) in Look(language))
                if (!usual.ContainsKey(label) && known.Add($"{language} {label}"))
                    Faults.Add($"{language}, {place}: {fault}");
        Speak(ELanguage.English);
    }

    void Speak(ELanguage language)
    {
        RLM.ChangeLanguageAndNotify((int)language);
        stage.RunFrames(2, 1f / 60);
    }

    /// <summary>What does not fit, by the label.</summary>
    Dictionary<string, string> Look(ELanguage language)
    {
        Speak(language);
        var labels = new List<Label>();
        stage.Scenes.FindAll(labels);
        // What lies behind a page is covered by it.
        if (stage.Interface.Focus.Topmost() is { } page) labels.RemoveAll(label => !label.Object.IsWithin(page.Object));
        labels.RemoveAll(label => label.LetterCount == 0 || label.Rect.Canvas is not { IsInWorld: false } || label.Color.A < 0.1f || OpacityOf(label) < 0.1f);
        (Label Label, Area Area, Area Seen)[] written = [.. labels.Select(label => (label, label.Written.Area, Seen(label))).Where(one => !one.Item3.IsEmpty)];
        var faults = new Dictionary<string, string>();
        var screen = new Area(Vector2.Zero, stage.Interface.ScreenSize);
        foreach ((Label label, Area area, Area seen) in written)
        {
            if (label.Written.Shrink < Smallest) Add(label, $"shrinks to {label.Written.Shrink:0.00}");
            else if (area.Within(screen.Grown(Slack)) != area) Add(label, "leaves the screen");
            else if (label.Object.GetUpwards<ScrollView>() == null && area.Within(seen.Grown(Slack)) != area) Add(label, "is cut");
            foreach ((Label other, Area otherArea, Area otherSeen) in written)
            {
                if (other == label || other.Rect.Canvas != label.Rect.Canvas) continue;
                Area both = seen.Within(otherSeen);
                if (!both.IsEmpty && both.Size.X * both.Size.Y > LeastOverlap * MathF.Min(SizeOf(seen), SizeOf(otherSeen))) Add(label, $"lies on '{Text(other)}'");
            }
        }
        return faults;

        void Add(Label label, string what) => faults.TryAdd(label.Object.Path, $"'{Text(label)}' {what} ({label.Object.Path})");
    }

    static string Text(Label label) => ((IShown)label).ShownText;
    static float SizeOf(Area area) => area.Size.X * area.Size.Y;

    static float OpacityOf(Label label)
    {
        float opacity = 1;
        for (SceneObject? above = label.Object; above != null; above = above.Parent)
            if (above.Get<CanvasGroup>() is { Enabled: true } group)
                opacity *= group.Alpha;
        return opacity;
    }

    /// <summary>What the masks around it leave of it.</summary>
    static Area Seen(Label label)
    {
        Area seen = label.Written.Area;
        for (SceneObject? above = label.Object.Parent; above != null; above = above.Parent)
            if (above.Get<Mask>() is { Enabled: true } mask)
                seen = seen.Within(mask.Rect.OnScreen);
        return seen;
    }
}

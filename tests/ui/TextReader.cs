/*
 * Collects the texts that do not fit, over many screens and languages. Begin sets the stage and
 * language, then Read is called for each screen; it has Look examine all labels that can be seen,
 * and hands screens with new words to the album, if there is one. Findings are kept under language
 * and object path across all Begin calls. Faults compares them with the English ones only when it
 * is asked, so English may be read last.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Somebody who reads every screen in one language after the other, and minds what is cut, squeezed or lies on something else. English is the measure: what is so there is meant.</summary>
sealed class TextReader(ScreenAlbum? album = null)
{
    /// <summary>
    /// Slack is a tolerance in screen units; LeastOverlap is a share of the smaller of two texts.
    /// </summary>
    const float Smallest = 0.72f, Slack = 3, LeastOverlap = 0.12f;

    static readonly Vector2 window = new(1024, 600);

    readonly Dictionary<(ELanguage Language, string Label), string> found = [];
    /// <summary>
    /// Language and all words of a screen together, so a page opened from several places is painted
    /// once.
    /// </summary>
    readonly HashSet<string> photographed = [];
    readonly List<SceneObject> hits = [];
    Stage stage = null!;
    ELanguage language;

    /// <summary>
    /// An English finding matches its own key and so drops out too: English faults are never
    /// listed, they only excuse the same label elsewhere.
    /// </summary>
    public IEnumerable<string> Faults => found.Where(one => !found.ContainsKey((ELanguage.English, one.Key.Label))).Select(one => one.Value);
    public int Count { get; private set; }

    /// <summary>
    /// Count starts again for each language, which lets the album begin a new folder at number 1;
    /// found and photographed stay.
    /// </summary>
    public void Begin(Stage stage, ELanguage language)
    {
        (this.stage, this.language, Count) = (stage, language, 0);
        stage.Interface.Resize(window);
        stage.RunFrames(2, 1f / 60);
    }

    public void Read(string place)
    {
        // Screens that are not photographed count too, so a number in a fault matches the picture,
        // and the album can have gaps.
        Count++;
        Dictionary<string, (string Fault, Area Area)> here = Look(out string words);
        foreach ((string label, (string fault, _)) in here) found.TryAdd((language, label), $"{language}, {Count} {place}: {fault}");
        // The same page opens from many places.
        if (album != null && photographed.Add($"{language} {words}")) album.Add(language, Count, place, stage.Interface, here.Where(one => !found.ContainsKey((ELanguage.English, one.Key))).Select(one => one.Value.Area));
    }

    /// <summary>What does not fit, by the label.</summary>
    Dictionary<string, (string Fault, Area Area)> Look(out string words)
    {
        var labels = new List<Label>();
        stage.Scenes.FindAll(labels);
        // A label without a canvas goes as well, since null does not match the pattern.
        labels.RemoveAll(label => label.LetterCount == 0 || label.Rect.Canvas is not { IsInWorld: false } || label.Color.A < 0.1f || OpacityOf(label) < 0.1f);
        (Label Label, Area Area, Area Seen)[] written = [.. labels.Select(label => (label, label.Written.Area, Seen(label))).Where(one => !one.Item3.IsEmpty && !IsCovered(one.label, one.Item3))];
        words = string.Join('\n', written.Select(one => Text(one.Label)));
        var faults = new Dictionary<string, (string, Area)>();
        var screen = new Area(Vector2.Zero, stage.Interface.ScreenSize);
        foreach ((Label label, Area area, Area seen) in written)
        {
            // Only the first reason that applies is noted. Within gives the common part, so a
            // result unlike area means that some of the text lies outside. Inside a ScrollView
            // being cut is normal and not reported.
            if (label.Written.Shrink < Smallest) Add(label, $"shrinks to {label.Written.Shrink:0.00}");
            else if (label.CutsWords) Add(label, "goes on in the next line in the middle of a word");
            else if (area.Within(screen.Grown(Slack)) != area) Add(label, "leaves the screen");
            else if (label.Object.GetUpwards<ScrollView>() == null && area.Within(seen.Grown(Slack)) != area) Add(label, "is cut");
            else if (PlateBelow(label) is { } plate && area.Within(plate.Grown(Slack)) != area) Add(label, "sticks out of its plate");
            foreach ((Label other, Area otherArea, Area otherSeen) in written)
            {
                // Other canvases are left out here; what lies over a label from there is a matter
                // for IsCovered.
                if (other == label || other.Rect.Canvas != label.Rect.Canvas) continue;
                Area both = seen.Within(otherSeen);
                // For texts of 100 × 20 and 50 × 20 the smaller has 1000, so the limit is 120: a
                // common part of 10 × 20 is reported, one of 5 × 20 is not.
                if (!both.IsEmpty && both.Size.X * both.Size.Y > LeastOverlap * MathF.Min(SizeOf(seen), SizeOf(otherSeen))) Add(label, $"lies on '{Text(other)}'");
            }
        }
        return faults;

        // TryAdd keeps the first finding for a path, so a label that shrinks too far is not also
        // reported for lying on another.
        void Add(Label label, string what) => faults.TryAdd(label.Object.Path, ($"'{Text(label)}' {what} ({label.Object.Path})", label.Written.Area));
    }

    /// <summary>By a page, a window or a plate of somebody else.</summary>
    bool IsCovered(Label label, Area area)
    {
        hits.Clear();
        stage.Interface.Pointers.FindAll(area.Center, hits);
        // A hit covers the text only if it spans all of it, does not share its parent with the
        // label or an object above it, and is higher. Height compares the canvas first, then the
        // place within it: (2, 0) is above (1, 50).
        return hits.Exists(hit => hit.Get<Rect>()!.OnScreen.Grown(Slack).Within(area) == area && !label.Object.IsWithin(hit.Parent!) && HeightOf(hit.Get<Rect>()!).CompareTo(HeightOf(label.Rect)) > 0);
    }

    (int Canvas, int Rect) HeightOf(Rect rect) => rect.Canvas is { } canvas ? (stage.Interface.Canvases.IndexOf(canvas), canvas.Shown.IndexOf(rect)) : (-1, -1);

    static string Text(Label label) => ((IShown)label).ShownText;
    static float SizeOf(Area area) => area.Size.X * area.Size.Y;

    static float OpacityOf(Label label)
    {
        // Groups multiply: 0.5 inside 0.1 gives 0.05, which Look treats as unseen.
        float opacity = 1;
        for (SceneObject? above = label.Object; above != null; above = above.Parent)
            if (above.Get<CanvasGroup>() is { Enabled: true } group)
                opacity *= group.Alpha;
        return opacity;
    }

    /// <summary>The nearest plate that it is written on.</summary>
    static Area? PlateBelow(Label label)
    {
        // Goes up from the label itself and looks among the children at each step; a plate that
        // does not hold the centre of the text is passed over.
        for (SceneObject? above = label.Object; above != null; above = above.Parent)
            if (above.Children.FirstOrDefault(static child => child is { Name: "plate", ActiveInTree: true })?.Get<Rect>()?.OnScreen is { } plate && plate.Contains(label.Written.Area.Center))
                return plate;
        return null;
    }

    /// <summary>What the masks around it leave of it.</summary>
    static Area Seen(Label label)
    {
        // Each enabled mask above the label can only take away. Look drops the label when nothing
        // is left.
        Area seen = label.Written.Area;
        for (SceneObject? above = label.Object.Parent; above != null; above = above.Parent)
            if (above.Get<Mask>() is { Enabled: true } mask)
                seen = seen.Within(mask.Rect.OnScreen);
        return seen;
    }
}

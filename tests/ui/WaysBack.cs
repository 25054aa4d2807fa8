using System.Diagnostics;
using System.Globalization;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>
/// Somebody does whatever he can, beginning in the garage, and wants to get back from everywhere: with mouse and keys, with a pad,
/// and with a finger. New screens and places are found by themselves. The tests know the garage and the boathouse; all the town
/// with its races and orders takes minutes, so it is visited only when that is asked for.
/// </summary>
[Collection(TheWorld.Name)]
public sealed class WaysBack : IDisposable
{
    const int MostSteps = 8;
    const string Workshop = "'menu/hub/ways/workshop'";

    /// <summary>They load another place.</summary>
    static readonly string[] departures = [Workshop, "/build'", "/start'", "/drive about'", "/race 1'", "/order 1'"];

    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));
    readonly HashSet<Place> seen = [];
    readonly HashSet<(Place, string)> done = [];
    readonly List<(Place From, Deed Deed)> way = [];
    readonly HashSet<string> ways = [];
    readonly List<string> faults = [];
    Visitor visitor = null!;
    bool stays;
    TextReader? reader;

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    internal static void Try(InputDevice device)
    {
        using var one = new WaysBack();
        one.Visit(device);
    }

    /// <summary>Looks at every screen in these languages, on a small window, and tells which texts do not fit there.</summary>
    internal static void Read(IEnumerable<ELanguage> languages, InputDevice device, ScreenAlbum? album)
    {
        TextReader reader = Read(languages, album, onlyGarage: false, device);
        album?.MakeSheets();
        Console.WriteLine($"{reader.Count} screens and places read, {reader.Faults.Count()} texts do not fit.");
        foreach (string fault in reader.Faults) Console.WriteLine(fault);
    }

    static TextReader Read(IEnumerable<ELanguage> languages, ScreenAlbum? album, bool onlyGarage, InputDevice device = InputDevice.Keyboard)
    {
        var reader = new TextReader(album);
        CultureInfo before = CultureInfo.CurrentUICulture;
        foreach (ELanguage language in languages) Read(language);
        // It takes as long as any other, and where all is well nobody asks.
        if (!languages.Contains(ELanguage.English) && reader.Faults.Any()) Read(ELanguage.English);
        return reader;

        // Each as somebody who never had another: some texts are written only once, when a screen opens.
        void Read(ELanguage language)
        {
            CultureInfo.CurrentUICulture = CultureInfo.GetCultures(CultureTypes.NeutralCultures).First(culture => culture.EnglishName == language.ToString());
            using var one = new WaysBack { stays = onlyGarage, reader = reader };
            using TestStage test = one.Begin(device);
            try
            {
                reader.Begin(test.Stage, language);
                one.visitor.IsPatient = !onlyGarage;
                one.Explore(one.visitor.Here);
            }
            finally
            {
                // Who plays next speaks his own.
                CultureInfo.CurrentUICulture = before;
                RLM.ChangeLanguageAndNotify((int)RLM.GetLanguageFromSystem());
            }
        }
    }

    [Theory]
    [InlineData(InputDevice.Keyboard, InputDevice.Gamepad)] // in the same loaded place
    [InlineData(InputDevice.Touch)]
    public void EveryScreenOfGarageAndBoathouseCanBeLeft(params InputDevice[] devices)
    {
        using TestStage test = Begin(devices[0]);
        stays = true;
        foreach (InputDevice device in devices) ExploreWith(device);
        Assert.True(visitor.Deeds().First(deed => deed.Name == Workshop).Do());
        foreach (InputDevice device in devices) ExploreWith(device);

        Assert.Empty(faults);
    }

    /// <summary>The longest words, and the language that runs from the right.</summary>
    [Fact]
    public void TextsOfTheGarageFitInASmallWindow() => Assert.Empty(Read([ELanguage.German, ELanguage.Urdu], album: null, onlyGarage: true).Faults);

    void Visit(InputDevice device)
    {
        using TestStage test = Begin(device);
        Explore(visitor.Here);

        Console.WriteLine($"{seen.Count} places with {visitor}, {faults.Count} faults");
        foreach (string fault in faults) Console.WriteLine(fault);
    }

    TestStage Begin(InputDevice device)
    {
        var test = new TestStage(GameContent.Shared);
        if (LocalizationsDB.IsReady) RLM.ChangeLanguageAndNotify((int)RLM.GetLanguageFromSystem()); // otherwise the first start of all has chosen
        GlobalGameInit start = test.Stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
        (start.Saves, start.FirstScene) = (folder, "main_menu");
        while (!start.IsDone || WorldState.IsSceneLoading)
        {
            test.Run(1, 1f / 60);
            Thread.Sleep(1); // files are read beside the game
        }
        LoadingPanel.Instance?.Off();
        visitor = new Visitor(test.Stage, device);
        foreach (string wish in new[] { "skip tutorials", "money 900000", "energy 100", "finished car Pip", "finished car Clerk" }) visitor.Cheat(wish);
        Assert.True(visitor.GoHome());
        return test;
    }

    void ExploreWith(InputDevice device)
    {
        visitor.Pick(device);
        visitor.Things = ((int)device, Enum.GetValues<InputDevice>().Length);
        seen.Clear();
        done.Clear();
        Place here = visitor.Here;
        Explore(here);
        Assert.True(visitor.Here == here, string.Join('\n', faults));
    }

    void Explore(Place here)
    {
        if (!seen.Add(here) || way.Count == MostSteps) return;
        reader?.Read(here.ToString());
        if (visitor.Trouble() is { } trouble) Blame($"shows {here}, where {trouble}");
        // What a page offers as it opens may be gone when he has chosen something else there.
        foreach (Deed deed in visitor.Deeds().OrderByDescending(deed => departures.Any(deed.Name.EndsWith)).ToArray())
        {
            if (stays && departures.Any(deed.Name.EndsWith)) continue;
            // What leads nowhere does so with full hands too.
            if (visitor.HasFullHands && !ways.Contains(deed.Name)) continue;
            // A screen is the same whatever one does behind it.
            if (!done.Add((visitor.IsInWorld ? here : here with { Doing = "" }, deed.Name)) || !deed.Do()) continue;
            Place there = visitor.Here;
            if (there == here)
            {
                if (!visitor.IsInWorld) reader?.Read($"{here} after {deed.Name}"); // perhaps another page of it
                continue;
            }
            ways.Add(deed.Name);
            way.Add((here, deed));
            Explore(there);
            // Some things are there only once, such as what somebody says first.
            Explore(visitor.Here);
            bool isBack = Return(here);
            way.RemoveAt(way.Count - 1);
            if (!isBack) return;
        }
    }

    /// <summary>To where he was, or as far back as it goes and then the same way again. False when that way is there only once.</summary>
    bool Return(Place here)
    {
        var patience = Stopwatch.StartNew();
        for (int i = 0; i < MostSteps; i++)
        {
            Place now = visitor.Here;
            if (now == here) return true;
            if (way.FindLastIndex(step => step.From == now) is >= 0 and var known) return GoAgain(here, known);
            if (now.Scene != here.Scene ? !visitor.GoHome() : !visitor.GoBack()) break;
            if (visitor.Here != now) continue;
            Thread.Sleep(100); // an answer may be on its way
            if (now.OnTop.Contains("/waiting/") && patience.Elapsed.TotalSeconds < 60) i--;
        }
        Blame($"leads to a dead end: {visitor.Here}");
        Assert.True(visitor.GoHome(), string.Join('\n', faults));
        return GoAgain(here, 0);
    }

    bool GoAgain(Place here, int from)
    {
        for (int i = from; i < way.Count && way[i].From != here; i++) way[i].Deed.Do();
        return visitor.Here == here;
    }

    void Blame(string what) => faults.Add($"With {visitor}, {string.Join(" > ", way.Select(step => step.Deed.Name))} {what}.");
}

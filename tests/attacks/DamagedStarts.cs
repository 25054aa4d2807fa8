/*
 * Prepares one undamaged save folder, by copying given saves or by playing a little, and then
 * starts the game in numbered damaged copies of it. Try copies, damages and plays one number and
 * returns null or the trouble as text. Print shares the numbers out among child processes, which
 * enter at Run, and learns from the lines they write how far each has come. The content, the whole
 * folder and the counts of errors are shared by the tries of one instance.
 */
using System.Diagnostics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Starts the game without a window in damaged save folders, until its garage stands open.</summary>
sealed class DamagedStarts : IDisposable
{
    const float Frame = 1f / 30;
    const int FramesAtHome = 30;

    /// <summary>Of great numbers, so many go as far as all that was saved is read and mended, and one into the garage.</summary>
    const int OneIsHome = 25;

    /// <summary>By the clock on the wall, on a busy machine too.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    readonly Content content = new(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
    readonly string home = Directory.CreateTempSubdirectory("kestrum-damaged-").FullName;
    readonly string whole;

    /// <param name="saves">To be damaged; without any, those of somebody who has played a little.</param>
    public DamagedStarts(string? saves = null)
    {
        // Before Play below, which builds a stage on this content.
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        whole = Path.Combine(home, "whole");
        if (saves != null) Copy(saves, whole);
        else if (Play(whole, HaveSome) is { } trouble) throw new InvalidOperationException($"the game does not even start in an undamaged folder: {trouble}");
    }

    /// <summary>What went wrong beside the reading, by how often.</summary>
    Dictionary<string, int> Errors { get; } = [];

    public void Dispose() => Directory.Delete(home, recursive: true);

    /// <summary>Several games at once, each a program of its own: one that dies takes no other with it, and is one more kind that was not survived.</summary>
    public static void Print(int count, string? saves)
    {
        // Half the processors, but at least one. With 8 of them there are 4 lanes, and lane 1
        // takes the numbers 1, 5, 9 and so on.
        int lanes = Math.Max(Environment.ProcessorCount / 2, 1), survived = 0;
        var clock = Stopwatch.StartNew();
        Parallel.For(0, lanes, new ParallelOptions { MaxDegreeOfParallelism = lanes }, lane =>
        {
            // Goes round again only after a process has died, to carry on behind the number that
            // ended it.
            for (int next = lane; next < count;)
            {
                using Process games = Process.Start(new ProcessStartInfo("dotnet", [typeof(DamagedStarts).Assembly.Location, Lane, $"{next}", $"{lanes}", $"{count}", .. saves == null ? [] : new[] { saves }]) { RedirectStandardOutput = true })!;
                // Each finished number moves next on, so it stands at the one being tried. If lane
                // 1 of 4 has reported 1 and 5 and then dies, 9 is blamed and the new process
                // begins at 13. ReadLine gives null when the output ends.
                while (games.StandardOutput.ReadLine() is { } line)
                    if (line.StartsWith(Survived, StringComparison.Ordinal))
                    {
                        // The lanes run at once and share this count; next belongs to one lane.
                        Interlocked.Increment(ref survived);
                        next += lanes;
                    }
                    else if (line.StartsWith(LockedOut, StringComparison.Ordinal))
                    {
                        next += lanes;
                        Console.WriteLine(line);
                    }
                    else Console.WriteLine(line);
                games.WaitForExit();
                if (games.ExitCode == 0) break;
                Console.WriteLine($"{LockedOut} {next}: the whole game died");
                next += lanes;
            }
        });
        Console.WriteLine($"{survived} of {count} damaged save folders were started from, one in {OneIsHome} as far as the garage, in {clock.Elapsed.TotalMinutes:0} minutes.");
    }

    public const string Lane = "--damaged-saves-lane";
    /// <summary>
    /// Run begins each outcome with one of these and Print knows it by that. Another line that
    /// began so would move next on too far.
    /// </summary>
    const string Survived = "in", LockedOut = "locked out by";

    public static void Run(int first, int step, int end, string? saves)
    {
        using var starts = new DamagedStarts(saves);
        for (int number = first; number < end; number += step)
            Console.WriteLine(starts.Try(number, isWhole: number % OneIsHome == 0) is { } trouble ? $"{LockedOut} {number}: {trouble}" : Survived);
        // The spaces in front keep Print from taking these for an outcome; it passes them on.
        foreach ((string error, int times) in starts.Errors) Console.WriteLine($"  {times} times: {error}");
    }

    /// <summary>Null when he got in; otherwise what was damaged, and what kept the player out.</summary>
    public string? Try(int number, bool isWhole = true)
    {
        string folder = Path.Combine(home, $"{number}");
        // The damage goes into a copy, so that whole stays the same for the next number.
        Copy(whole, folder);
        string damage = SaveDamager.Damage(folder, number);
        string? trouble = Play(folder, static _ => { }, isWhole) is { } first ? $"{damage}\n    {first}" : null;
        Directory.Delete(folder, recursive: true);
        return trouble;
    }

    /// <summary>
    /// Null when the game got as far as asked and play has run. Exceptions while it starts, runs or
    /// quits come back as text, so that the next number can still be tried.
    /// </summary>
    string? Play(string folder, Action<GameWorld> play, bool isWhole = true)
    {
        using var stage = new Stage(content);
        string last = "";
        stage.Log.Written += line =>
        {
            if (!line.Contains("Error") && !line.Contains("Exception") && !line.Contains("Caught")) return;
            last = line;
            // Trouble with reading is expected in a damaged folder and is not counted, but it
            // stays in last, to be told if the start fails.
            if (line.Contains("[IDataSaver]") || line.Contains("Error: reading")) return;
            // First line only and without digits, so that errors that differ just in their numbers
            // count as one kind.
            string kind = string.Concat(line.Split('\n')[0].Where(static letter => !char.IsDigit(letter)));
            Errors[kind] = Errors.GetValueOrDefault(kind) + 1;
        };
        try
        {
            // The folder and the scene are set after spawning but before the first frame runs.
            GlobalGameInit start = stage.Content.Template("start/game").Spawn<GlobalGameInit>()!;
            (start.Saves, start.FirstScene) = (new SaveFolder(folder), isWhole ? "main_menu" : null);
            var clock = Stopwatch.StartNew();
            // A whole start needs 30 frames in which the garage is ready, and each takes one off.
            // Without a scene, the first frame after IsDone takes off all 30 and ends the loop.
            for (int left = FramesAtHome; left > 0;)
            {
                stage.RunFrame(Frame);
                // Looked at after each frame, so that a refusal is told at once and does not use
                // up the patience.
                if (start.Trouble != null || TroublePanel.IsOpen) return $"refused: {start.Trouble?.GetType().Name} {last}";
                if (clock.Elapsed > patience) return $"never got home: {last}";
                if (start.IsDone && (!isWhole || !WorldState.IsSceneLoading && start.world.sm?.GetCurrentState != null)) left -= isWhole ? 1 : FramesAtHome;
                else Thread.Sleep(1); // files are read beside the game
            }
            play(start.world);
            stage.Quit();
            return null;
        }
        catch (Exception trouble)
        {
            return $"ended with {trouble}";
        }
    }

    static void HaveSome(GameWorld world)
    {
        GlobalPlayerData player = world.Data.gpd;
        (player.firstLaunchHappened, player.playerName, player.moneyAmount, player.playerLevel) = (true, "Ann", 51_000, 3);
        foreach (ECarID id in (ECarID[])[ECarID.Pip, ECarID.Turnip, ECarID.Magpie]) world.ds.GetData<PlayerCarsData>()!.cars[id].isPurchased = true;
        player.GetCouponsAllSaves().AddCoupons(CouponType.StreetWheels, 2);
        player.musicSaves.GetOrMake("low_tide").found = true;
        world.ds.SaveAll();
        world.ds.SaveAll();
    }

    /// <summary>
    /// Takes the files directly in the folder, not those in folders within. File.Copy throws if one
    /// is already there, so the target should be new or empty.
    /// </summary>
    static void Copy(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (string file in Directory.GetFiles(from)) File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
    }
}

/*
 * Starts its own assembly as a second process, kills it while it saves and loads the records as
 * the next start would. Save, which runs in that process, puts one round number into three records
 * and saves without end, so unequal numbers betray a save that was only half done. The number
 * reached is passed to the next process as last, and the same folder is used throughout.
 */
using System.Diagnostics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Ends a program in the middle of its saves, again and again: every record is always whole, and all are of one save.</summary>
public sealed class InterruptedSaveTests
{
    const int Times = 12;

    [Fact]
    public void WhateverHappensEveryRecordIsWhole()
    {
        using var test = new TestStage();
        var folder = new SaveFolder(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));
        // The fixed seed repeats the same waits in each run, from 0 to 39 milliseconds.
        var chance = new Random(1);
        int last = 0;
        try
        {
            for (int i = 0; i < Times; i++)
            {
                EndDuringSaves(folder, last, chance.Next(40));

                var saves = new DataService(new SaveFolder(folder.Path)); // as the next start does
                Assert.True(saves.TryLoad<GlobalPlayerData>() && saves.TryLoad<GlobalStats>() && saves.TryLoad<PlayerCarsData>());
                int[] rounds = [(int)saves.GetData<GlobalPlayerData>()!.moneyAmount, saves.GetData<GlobalStats>()!.racesWon, saves.GetData<PlayerCarsData>()!.cars[ECarID.Pip].adsWatched];
                // With last at 5, rounds 9, 9, 9 pass. 9, 9, 8 mix two saves, and 5, 5, 5 would
                // mean that a finished save was lost.
                Assert.True(rounds.Min() > last && rounds.Max() == rounds.Min(), $"after round {last} the records are from rounds {string.Join(", ", rounds)}");
                last = rounds.Min();
            }
            // A file set aside as broken would mean that the load was rescued by a spare.
            Assert.Empty(Directory.GetFiles(folder.Path, "*.broken"));
        }
        finally
        {
            Directory.Delete(folder.Path, recursive: true);
        }
    }

    static void EndDuringSaves(SaveFolder folder, int last, int milliseconds)
    {
        using Process saving = Process.Start(new ProcessStartInfo("dotnet", [typeof(InterruptedSaveTests).Assembly.Location, SaveForEver, folder.Path, $"{last}"]) { RedirectStandardOutput = true })!;
        // Without this wait the kill could strike before anything was saved, and the rounds would
        // not have grown.
        saving.StandardOutput.ReadLine(); // the first round is done
        Thread.Sleep(milliseconds);
        saving.Kill();
        // Kill does not wait for the end, and until then the process may still hold its files.
        saving.WaitForExit();
    }

    internal const string SaveForEver = "--save-for-ever";

    /// <summary>The program that is ended.</summary>
    internal static void Save(string path, string last)
    {
        using var stage = new Stage();
        var saves = new DataService(new SaveFolder(path));
        var (player, stats, cars) = (new GlobalPlayerData(), new GlobalStats(), new PlayerCarsData());
        // Gives Pip an entry, which the loop below needs.
        foreach (ECarID id in Enum.GetValues<ECarID>()) cars.cars[id] = new CarData(id);
        saves.PushData(player);
        saves.PushData(stats);
        saves.PushData(cars);
        for (int round = int.Parse(last) + 1; ; round++)
        {
            player.moneyAmount = stats.racesWon = cars.cars[ECarID.Pip].adsWatched = round;
            saves.SaveAll();
            // Said only once: the parent reads a single line, and a pipe that nobody empties would
            // in time block the saves.
            if (round == int.Parse(last) + 1) Console.WriteLine("saved");
        }
    }
}

using System.Diagnostics;
using System.Runtime.InteropServices;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>
/// A player buys and sells as fast as he can while everything is saved, and the game is ended in the middle, again and again. Money,
/// hints and cars lie in records of their own: together they are always worth the same.
/// </summary>
sealed class InterruptedPurchases : IDisposable
{
    public const string Buyer = "--buy-for-ever";
    const string Begins = "buying";
    const int Worth = 1_000_000, HintPrice = 300, SilverPrice = 40_000, SilverHints = 10, AllCarsPrice = 420_000;

    readonly SaveFolder folder = new(Directory.CreateTempSubdirectory("kestrum-purchases-").FullName);

    /// <summary>Of the endings, those that fell into the middle of a save.</summary>
    public int InTheMiddle { get; private set; }

    public void Dispose() => Directory.Delete(folder.Path, recursive: true);

    /// <summary>
    /// To start a program a thousand times takes hours. So one buys all the time and is frozen instead: what lies on the disk then is what
    /// would lie there had it been ended, and a copy of it is read as the next start does.
    /// </summary>
    public static void Print(int times)
    {
        var clock = Stopwatch.StartNew();
        using var purchases = new InterruptedPurchases();
        using var town = new ShopTown(Worth);
        using Process buying = purchases.StartBuying();
        if (buying.StandardOutput.ReadLine() is var said && said != Begins) throw new InvalidOperationException(said ?? "the game did not start");
        int lost = 0;
        try
        {
            for (int i = 0; i < times; i++)
            {
                Thread.Sleep(new Random(i).Next(60));
                if (purchases.FreezeOnce(buying, town) is not { } trouble) continue;
                lost++;
                Console.WriteLine($"{i}: {trouble}");
            }
        }
        finally
        {
            buying.Kill();
            buying.WaitForExit();
        }
        Console.WriteLine($"Interrupted {times} times while it bought, {purchases.InTheMiddle} times in the middle of a save, in {clock.Elapsed.TotalMinutes:0} minutes. Something was lost {lost} times.");
    }

    string? FreezeOnce(Process buying, ShopTown town)
    {
        const int Stop = 19, GoOn = 18, ToldOfStops = 2;
        string copy = Directory.CreateTempSubdirectory("kestrum-purchase-").FullName;
        try
        {
            if (Signal(buying.Id, Stop) != 0 || WaitFor(buying.Id, out _, ToldOfStops) != buying.Id) throw new InvalidOperationException("the game cannot be frozen; this needs Linux");
            foreach (string file in Directory.GetFiles(folder.Path)) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
            _ = Signal(buying.Id, GoOn);
            if (Directory.GetFiles(copy, "*.new").Length > 0) InTheMiddle++;
            string? missing = new Purse(town, new DataService(new SaveFolder(copy))).WhatIsMissing;
            return Directory.GetFiles(copy, "*.broken").Length > 0 ? "a record is damaged" : missing;
        }
        finally
        {
            Directory.Delete(copy, recursive: true);
        }
    }

    [DllImport("libc", EntryPoint = "kill")]
    static extern int Signal(int process, int signal);

    [DllImport("libc", EntryPoint = "waitpid")]
    static extern int WaitFor(int process, out int status, int options);

    /// <summary>Null when the next start finds everything that was paid for.</summary>
    public string? EndOnce(int milliseconds)
    {
        using (Process buying = StartBuying())
        {
            if (buying.StandardOutput.ReadLine() is var said && said != Begins) return said ?? "the game did not start";
            Thread.Sleep(milliseconds);
            buying.Kill();
            buying.WaitForExit();
        }
        if (Directory.GetFiles(folder.Path, "*.new").Length > 0) InTheMiddle++;
        if (Directory.GetFiles(folder.Path, "*.broken").Length > 0) return "a record is damaged";
        return null;
    }

    Process StartBuying() => Process.Start(new ProcessStartInfo("dotnet", [typeof(InterruptedPurchases).Assembly.Location, Buyer, folder.Path])
    {
        RedirectStandardOutput = true,
        Environment = { ["DOTNET_SYSTEM_IO_DISABLEFILELOCKING"] = "1" }, // or no copy can be taken of what it writes
    })!;

    /// <summary>The program that is ended. It says what it misses before it buys anything more.</summary>
    public static void BuyForEver(string path)
    {
        using var town = new ShopTown(Worth);
        DataService saves = town.World.ds = new DataService(new SaveFolder(path));
        var purse = new Purse(town, saves);
        (town.World.Data.gpd, town.World.Data.bonusData) = (purse.Player, purse.Bonuses);
        if (purse.WhatIsMissing is { } missing) Console.WriteLine(missing);
        saves.SaveAll();
        Console.WriteLine(Begins);
        for (int round = 0; ; round++)
        {
            town.Buy(round % 5 == 0 ? "unlock_all_cars" : round % 3 == 0 ? "pack_silver" : "hints_3");
            if (round % 2 == 0) saves.SaveAll();
            else _ = saves.SaveBeside();
            if (round % 7 == 6) purse.SellAll();
        }
    }

    /// <summary>All that the player has for his money.</summary>
    sealed class Purse(ShopTown town, DataService saves)
    {
        public GlobalPlayerData Player { get; } = saves.GetOrLoad(() => new GlobalPlayerData { moneyAmount = Worth });
        public PlayerBonuses Bonuses { get; } = saves.GetOrLoad<PlayerBonuses>();

        readonly PlayerCarsData cars = saves.GetOrLoad(() => SavesSystem.GetCarsSaves(new SavesTemplate(), town.World.carsDb));

        public string? WhatIsMissing
        {
            get
            {
                bool hasCars = cars.cars.Values.All(static car => car.isPurchased);
                float worth = Player.moneyAmount + Player.hintPoints * HintPrice + (Bonuses.silverPackActive ? SilverPrice - SilverHints * HintPrice : 0) + (hasCars ? AllCarsPrice : 0);
                return worth == Worth && hasCars == Bonuses.AllCarsFree ? null : $"{worth - Worth} are missing or too many; cars: {hasCars}, paid for: {Bonuses.AllCarsFree}";
            }
        }

        public void SellAll()
        {
            (Player.moneyAmount, Player.hintPoints) = (Worth, 0);
            (Bonuses.silverPackActive, Bonuses.globalStatsMultiplier, Bonuses.allCarsFree) = (false, 1, 0);
            foreach (CarData car in cars.cars.Values) car.isPurchased = false;
        }
    }
}

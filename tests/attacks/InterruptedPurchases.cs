using System.Diagnostics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>
/// A player buys and sells as fast as he can while everything is saved, and the game is ended in the middle, again and again. Money,
/// hints and cars lie in records of their own: together they are always worth the same.
/// </summary>
sealed class InterruptedPurchases : IDisposable
{
    public const string Buyer = "--buy-for-ever";
    const int Worth = 1_000_000, HintPrice = 300, SilverPrice = 40_000, SilverHints = 10, AllCarsPrice = 420_000;

    readonly SaveFolder folder = new(Directory.CreateTempSubdirectory("kestrum-purchases-").FullName);

    /// <summary>Of the endings, those that fell into the middle of a save.</summary>
    public int InTheMiddle { get; private set; }

    public void Dispose() => Directory.Delete(folder.Path, recursive: true);

    public static void Print(int times)
    {
        int lanes = Math.Max(Environment.ProcessorCount / 2, 1), inTheMiddle = 0;
        Parallel.For(0, lanes, new ParallelOptions { MaxDegreeOfParallelism = lanes }, lane =>
        {
            using var purchases = new InterruptedPurchases();
            for (int i = lane; i < times; i += lanes)
                if (purchases.EndOnce(new Random(i).Next(60)) is { } trouble) Console.WriteLine($"{i}: {trouble}");
            if (purchases.EndOnce(0) is { } last) Console.WriteLine($"at the end: {last}");
            Interlocked.Add(ref inTheMiddle, purchases.InTheMiddle);
        });
        Console.WriteLine($"Ended {times} times while it bought, {inTheMiddle} times in the middle of a save. What was lost stands above; nothing, when nothing does.");
    }

    /// <summary>Null when the next start finds everything that was paid for.</summary>
    public string? EndOnce(int milliseconds)
    {
        using (Process buying = Process.Start(new ProcessStartInfo("dotnet", [typeof(InterruptedPurchases).Assembly.Location, Buyer, folder.Path]) { RedirectStandardOutput = true })!)
        {
            if (buying.StandardOutput.ReadLine() is var said && said != "buying") return said ?? "the game did not start";
            Thread.Sleep(milliseconds);
            buying.Kill();
            buying.WaitForExit();
        }
        if (Directory.GetFiles(folder.Path, "*.new").Length > 0) InTheMiddle++;
        if (Directory.GetFiles(folder.Path, "*.broken").Length > 0) return "a record is damaged";
        return null;
    }

    /// <summary>The program that is ended. It says what it misses before it buys anything more.</summary>
    public static void BuyForEver(string path)
    {
        using var town = new ShopTown(Worth);
        DataService saves = town.World.ds = new DataService(new SaveFolder(path));
        (GlobalPlayerData player, PlayerBonuses bonuses) = (town.World.Data.gpd, town.World.Data.bonusData) = (saves.GetOrLoad(() => new GlobalPlayerData { moneyAmount = Worth }), saves.GetOrLoad<PlayerBonuses>());
        PlayerCarsData cars = saves.GetOrLoad(() => SavesSystem.GetCarsSaves(new SavesTemplate(), town.World.carsDb));
        bool hasCars = cars.cars.Values.All(static car => car.isPurchased);
        float worth = player.moneyAmount + player.hintPoints * HintPrice + (bonuses.silverPackActive ? SilverPrice - SilverHints * HintPrice : 0) + (hasCars ? AllCarsPrice : 0);
        if (worth != Worth || hasCars != bonuses.AllCarsFree) Console.WriteLine($"{worth - Worth} are missing or too many; cars: {hasCars}, paid for: {bonuses.AllCarsFree}");
        saves.SaveAll();
        Console.WriteLine("buying");
        for (int round = 0; ; round++)
        {
            town.Buy(round % 5 == 0 ? "unlock_all_cars" : round % 3 == 0 ? "pack_silver" : "hints_3");
            if (round % 2 == 0) saves.SaveAll();
            else _ = saves.SaveBeside();
            if (round % 7 == 6) SellAll();
        }

        void SellAll()
        {
            player.moneyAmount = Worth;
            player.hintPoints = 0;
            (bonuses.silverPackActive, bonuses.globalStatsMultiplier, bonuses.allCarsFree) = (false, 1, 0);
            foreach (CarData car in cars.cars.Values) car.isPurchased = false;
        }
    }
}

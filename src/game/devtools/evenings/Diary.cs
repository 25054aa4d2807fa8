using System.Globalization;

namespace Kestrum;

/// <summary>Writes down what each work of a long demo took and brought, over all its evenings, and adds it up in the end.</summary>
static class Diary
{
    const string Chapter = "chapter";

    static double writtenAt;
    static float money = float.NaN, experience;
    static int energy;

    static GlobalPlayerData Player => GameWorld.Self.Data.gpd;
    static string File => Path.Combine(Garage, "diary.txt");
    static string Garage => GameWorld.Self.gameInit.Saves.Path;

    public static void Begin(string chapter)
    {
        DemoClock.Start(Garage);
        Write(Chapter, chapter, 0);
    }

    /// <summary>Seconds are those of the work itself; the diary adds how long it is since the last line, and what has changed since.</summary>
    public static void Write(string kind, string what, double seconds)
    {
        if (float.IsNaN(money)) GoOn();
        string line = string.Create(CultureInfo.InvariantCulture,
            $"{kind}\t{what}\t{seconds / 60:0.0}\t{(DemoClock.Seconds - writtenAt) / 60:0.00}\t{Player.moneyAmount - money:0}\t{Player.playerExp - experience:0}\t{Player.playerEnergyPoints - energy}\t{Player.moneyAmount:0}\t{Player.playerExp:0}\t{Player.playerEnergyPoints}");
        System.IO.File.AppendAllText(File, $"{line}\n");
        Console.WriteLine($"[Diary] {line.Replace("\t", " | ")}");
        (writtenAt, money, experience, energy) = (DemoClock.Seconds, Player.moneyAmount, Player.playerExp, Player.playerEnergyPoints);
        DemoClock.Keep();
    }

    /// <summary>With what he had in the last evening.</summary>
    static void GoOn()
    {
        string[]? last = System.IO.File.Exists(File) ? System.IO.File.ReadLines(File).Last().Split('\t') : null;
        (money, experience, energy) = last == null ? (Player.moneyAmount, Player.playerExp, Player.playerEnergyPoints)
            : (float.Parse(last[7], CultureInfo.InvariantCulture), float.Parse(last[8], CultureInfo.InvariantCulture), int.Parse(last[9], CultureInfo.InvariantCulture));
    }

    /// <summary>Everything that was done, and the hours of each chapter.</summary>
    public static void Tell()
    {
        Write("end", "", 0);
        string[][] lines = [.. System.IO.File.ReadLines(File).Select(static line => line.Split('\t'))];
        Console.WriteLine($"{"",-10}{"",-30}{"minutes",9}{"money",9}{"exp.",7}{"energy",8}");
        foreach (string[] line in lines)
            if (line[0] is not (Chapter or "night" or "end")) Console.WriteLine($"{line[0],-10}{line[1],-30}{line[2],9}{line[4],9}{line[5],7}{line[6],8}");

        double all = 0, hours = 0;
        string chapter = "";
        foreach (string[] line in lines)
        {
            // What was done before the line belongs to the chapter before it.
            hours += double.Parse(line[3], CultureInfo.InvariantCulture) / 60;
            if (line[0] is not (Chapter or "end")) continue;
            if (chapter != "") Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{chapter}: {hours:0.0} hours"));
            (all, hours, chapter) = (all + hours, 0, line[1]);
        }
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"The whole game: {all:0.0} hours"));
    }
}

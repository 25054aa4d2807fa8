namespace Kestrum;

/// <summary>How close the races of the career are for two kinds of players, in cars as bought, with a first part and with all that helps.</summary>
public static class RaceTable
{
    static readonly string[] turbo = ["advanced_turbo"], all = [.. turbo, "advanced_exhaust", "advanced_intake", "advanced_calipers", "pro_spoiler", "pro_wheels", "street_seats", "street_bumpers", "street_steering_wheel"];

    static readonly (string Name, string[] Kits, bool IsWon)[] cars = [("as bought", [], false), ("turbo", turbo, false), ("all parts", all, false), ("won before, turbo", turbo, true), ("won before, all parts", all, true)];

    /// <param name="hosts">From 1 on; all when none is named.</param>
    public static void Print(Content content, IReadOnlyList<int> hosts)
    {
        // What the game says to itself belongs into no table.
        TextWriter table = Console.Out;
        Console.SetOut(TextWriter.Null);
        table.WriteLine("Seconds to the next car at the finish, below 0 behind the winner; in brackets the share of the race with somebody within two seconds, and how often the player's place changed.\n");
        table.WriteLine($"| race |{string.Concat(cars.Select(static car => $" learner, {car.Name} | good, {car.Name} |"))}\n|---|{string.Concat(Enumerable.Repeat("---|", 2 * cars.Length))}");
        foreach (int host in hosts is [] ? Enumerable.Range(1, 8) : hosts)
            for (int number = 1; number <= 3; number++)
            {
                string row = "";
                foreach ((_, string[] kits, bool isWon) in cars)
                    foreach (Racer player in (Racer[])[Racer.Learner, Racer.Good])
                    {
                        using var race = new DrivenRace(content, host, number, player, isWon ? WhoHasWon() : null, kits);
                        race.Run();
                        if (row == "") row = $"| host {host}, {race.Meta.racePathSceneName["path_".Length..]}{(race.Meta.lapsCount > 1 ? $" ×{race.Meta.lapsCount}" : "")}";
                        row += FormattableString.Invariant($" | {race.Lead:0.0} ({100 * race.Company:0} %, {race.Changes})");
                    }
                table.WriteLine(row + " |");
            }
    }

    /// <summary>In the car as he bought it.</summary>
    static CareerData WhoHasWon() =>
        new() { chapters = [new CareerChapter { levels = [new LevelData { races = [new RaceData { attemptedCount = 1, completedCount = 1, rivalsForm = 1, rivalsTuning = [1, 1, 1] }] }] }] };
}

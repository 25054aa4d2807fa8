namespace Kestrum;

/// <summary>How close the races of the career are for players of three kinds, in cars as bought and with three parts.</summary>
public static class RaceTable
{
    /// <param name="hosts">From 1 on; all when none is named.</param>
    public static void Print(Content content, IReadOnlyList<int> hosts)
    {
        // What the game says to itself belongs into no table.
        TextWriter table = Console.Out;
        Console.SetOut(TextWriter.Null);
        table.WriteLine("Seconds to the next car at the finish, below 0 behind the winner; in brackets the share of the race with somebody within two seconds.\n");
        table.WriteLine("| race | novice | learner | good | novice, 3 parts | learner, 3 parts | good, 3 parts |\n|---|---|---|---|---|---|---|");
        foreach (int host in hosts is [] ? Enumerable.Range(1, 8) : hosts)
            for (int number = 1; number <= 3; number++)
            {
                string row = "";
                foreach (bool isTuned in (bool[])[false, true])
                    foreach (Racer player in (Racer[])[Racer.Novice, Racer.Learner, Racer.Good])
                    {
                        using var race = new DrivenRace(content, host, number, player, isTuned);
                        race.Run();
                        if (row == "") row = $"| host {host}, {race.Meta.racePathSceneName["path_".Length..]}{(race.Meta.lapsCount > 1 ? $" ×{race.Meta.lapsCount}" : "")}";
                        row += FormattableString.Invariant($" | {race.Lead:0.0} ({100 * race.Company:0} %)");
                    }
                table.WriteLine(row + " |");
            }
    }
}

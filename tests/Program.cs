namespace Kestrum.Tests;

/// <summary>What else can be asked of the tests: <c>dotnet run --project tests -c Release -- --races</c> tells how close races are.</summary>
static class Program
{
    static void Main(string[] args)
    {
        if (args is [InterruptedSaveTests.SaveForEver, var path, var last]) InterruptedSaveTests.Save(path, last);
        if (args is ["--races", .. var hosts]) RaceTable.Print([.. hosts.Select(int.Parse)]);
    }
}

using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class AnalyticsTests
{
    [Fact]
    public void NothingIsWrittenDownBeforeTheTermsAreAccepted()
    {
        using var test = new TestStage();
        WorldData data = GameWorld.GetOrMake().Data;
        (GlobalPlayerData? before, data.gpd) = (data.gpd, new GlobalPlayerData());
        var told = new Told();
        var analytics = test.Add("analytics").Add<AnalyticsManager>();
        analytics.Events = told;
        WorldState.GameMode = EGameMode.InitState;
        try
        {
            analytics.SendEvent("car_purchased", new() { ["car_id"] = "Pip" });
            Assert.Empty(told.Lines);
            data.gpd.formConsent2 = true;
            analytics.SendEvent("car_purchased", new() { ["car_id"] = "Pip" });
            analytics.OnStateExited("never entered");
            analytics.OnStateEntered("racing_play_time");
            test.Run(10);
            analytics.OnStateEntered("racing_play_time"); // from now on
            test.Run(20);
            analytics.OnStateExited("racing_play_time");
            analytics.SendAndResetTotals();
            analytics.SendAndResetTotals();
            Assert.Equal(["""car_purchased {"car_id":"Pip"}""", """racing_play_time {"duration_seconds":2}""", """total_racing_play_time {"total_duration_seconds":2}"""], told.Lines);
        }
        finally
        {
            data.gpd = before!;
        }
    }

    [Fact]
    public void EventsLieInSmallFiles()
    {
        string folder = Directory.CreateTempSubdirectory("kestrum-events-").FullName;
        using (var events = new EventFile(folder))
            for (int i = 0; i < 3; i++) events.Report("race_started", $$"""{"race":{{i}}}""");
        string[] lines = File.ReadAllLines(Directory.GetFiles(folder).Single());
        Directory.Delete(folder, recursive: true);
        Assert.Equal(3, lines.Length);
        Assert.All(lines, static line => Assert.Equal("race_started", System.Text.Json.JsonDocument.Parse(line).RootElement.GetProperty("event").GetString()));
    }

    sealed class Told : IEventLog
    {
        public readonly List<string> Lines = [];
        public void Report(string name, string json) => Lines.Add($"{name} {json}");
        public void Dispose() { }
    }
}

/*
 * Checks how events are reported, from the consent of the player to the lines in a file.
 * AnalyticsManager is watched through a Notebook put in as its event log, Told.Tell through a
 * callback that builds the same kind of line, and EventFile through the file it leaves on disk.
 * The first test swaps the player data of the world that GetOrMake returns, and so has to put it
 * back.
 */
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
        var told = new Notebook();
        var analytics = test.Add("analytics").Add<AnalyticsManager>();
        analytics.Events = told;
        WorldState.Open(EGameMode.InitState);
        try
        {
            analytics.SendEvent("car_purchased", new() { ["car_id"] = "Pip" });
            Assert.Empty(told.Lines);
            data.gpd.formConsent2 = true;
            analytics.SendEvent("car_purchased", new() { ["car_id"] = "Pip" });
            // Leaving a state that was never entered must write nothing.
            analytics.OnStateExited("never entered");
            analytics.OnStateEntered("racing_play_time");
            test.Run(10);
            // Entering again starts the measure anew: the 10 frames before are dropped, and the 20
            // after it make the 2 seconds expected below.
            analytics.OnStateEntered("racing_play_time"); // from now on
            test.Run(20);
            analytics.OnStateExited("racing_play_time");
            analytics.SendAndResetTotals();
            // The first call reports the total and empties it, so this one must add no line.
            analytics.SendAndResetTotals();
            Assert.Equal(["""car_purchased {"car_id":"Pip"}""", """racing_play_time {"duration_seconds":2}""", """total_racing_play_time {"total_duration_seconds":2}"""], told.Lines);
        }
        finally
        {
            // The world may outlive this test, so the player data goes back even when an assertion
            // fails.
            data.gpd = before!;
        }
    }

    /// <summary>
    /// An empty list of expected lines, as for the bolt, means that nothing is reported. A quest
    /// done for the third time gives two lines, the second with count 3 - 1 = 2. For a vinyl, a
    /// coupon type in second turns vinyl_couponUsed into the text True.
    /// </summary>
    [Theory]
    [InlineData(What.HintUsed, "Pip", "", 1, """hint_used {"car_id":"Pip"}""")]
    [InlineData(What.SodaDrunk, "", "", 1, """on_soda_drinked {"isDrinked":true}""")]
    [InlineData(What.CanisterTaken, "Oil", "", 1, """canister_grabbed {"liquid_type":"Oil"}""")]
    [InlineData(What.CouponUsed, "SimpleVinyls", "stripes", 1, """coupon_used {"coupon_type":"SimpleVinyls","purchase_name":"stripes"}""")]
    [InlineData(What.VinylBought, "my own words", "SimpleVinyls", 1, """vinyl_purchased {"vinyl_id":"my own words","vinyl_category":"","vinyl_couponUsed":"True"}""")]
    [InlineData(What.WindowsTinted, "Clerk", "", 1, """car_windows_tinted {"carId":10}""")]
    [InlineData(What.QuestDone, "quest_bread", "", 3, """on_quest_completed {"quest":"quest_bread","isComplete":true,"isStoryLine":false}""", """on_quest_repeated {"questId":"quest_bread","count":2}""")]
    [InlineData(What.BoltTightened, "door fl", "", 1)]
    public void WhatHappensIsWrittenDown(What what, string subject, string second, int amount, params string[] expected)
    {
        var lines = new List<string>();
        Told.Tell(new Happening(what, subject, second, amount), GameWorld.GetOrMake(), (name, details) => lines.Add($"{name} {System.Text.Json.JsonSerializer.Serialize(details)}"));
        Assert.Equal(expected, lines);
    }

    [Fact]
    public void EventsLieInSmallFiles()
    {
        string folder = Directory.CreateTempSubdirectory("kestrum-events-").FullName;
        // The block ends before the folder is read, so disposing must have brought the three lines
        // to disk and let go of the file. Single also demands that they share one file.
        using (var events = new EventFile(folder))
            for (int i = 0; i < 3; i++) events.Report("race_started", new() { ["race"] = i });
        string[] lines = File.ReadAllLines(Directory.GetFiles(folder).Single());
        Directory.Delete(folder, recursive: true);
        Assert.Equal(3, lines.Length);
        Assert.All(lines, static line => Assert.Equal("race_started", System.Text.Json.JsonDocument.Parse(line).RootElement.GetProperty("event").GetString()));
    }

    sealed class Notebook : IEventLog
    {
        public readonly List<string> Lines = [];

        public Task Report(string name, Dictionary<string, object> details)
        {
            // Serialized at once, so later changes to the dictionary cannot alter the line.
            Lines.Add($"{name} {System.Text.Json.JsonSerializer.Serialize(details)}");
            return Task.CompletedTask;
        }

        public void Dispose() { }
    }
}

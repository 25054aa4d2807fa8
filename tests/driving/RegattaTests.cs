/*
 * Covers the regatta from its codes to the race itself. Round builds a made-up round on OnCircle,
 * which the tests of RoundCode, RoomCode and RegattaField use, so that their expected times follow
 * from shares of the circle. The last test drives a real car through the gates in the physics
 * instead, and has it put back after each one.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class RegattaTests
{
    /// <summary>A circle of 40 metres, once round, over a jump.</summary>
    static RegattaRound Round(string name, float seconds)
    {
        var round = new RegattaRound { name = name, seconds = seconds };
        // The hop of 2 m between 20 and 22 seconds gives the way some height to keep.
        for (float time = 0; time < seconds; time += RegattaRound.SecondsApart) round.way.Add(OnCircle(time / seconds) + new Vector3(0, time is > 20 and < 22 ? 2 : 0, 0));
        return round;
    }

    /// <summary>
    /// Starts at the origin towards +Z; the quarters are at (40, 0, 40), (80, 0, 0) and (40, 0,
    /// -40).
    /// </summary>
    static Vector3 OnCircle(float share) => new(40 - 40 * MathF.Cos(share * MathF.Tau), 0, 40 * MathF.Sin(share * MathF.Tau));

    [Fact]
    public void ARoundSurvivesTheWayToAFriend()
    {
        RegattaRound sent = Round("Größte Möwe", 63.21f);
        string code = RoundCode.Write(sent);
        // Blanks around the code and a line break within it must not matter, as when it is pasted
        // from a message.
        RegattaRound got = RoundCode.Read($"  {code[..40]}\n{code[40..]} ")!;

        Assert.Equal((sent.name, sent.seconds), (got.name, got.seconds));
        Assert.All(Enumerable.Range(0, 60), time => Assert.True(Vector3.Distance(sent.PlaceAt(time), got.PlaceAt(time)) < 0.3f));
        Assert.InRange(code.Length, 100, 300);
    }

    [Fact]
    public void NothingElseIsTakenForARound()
    {
        string code = RoundCode.Write(Round("Ann", 60));
        Assert.All(["", "hello", "<color=bad>", new string('A', 5000), code[..^5], code + code], static text => Assert.Null(RoundCode.Read(text)));
        // A fixed seed makes a failure come back on the next run.
        var random = new Random(1);
        for (int i = 0; i < 3000; i++)
        {
            char[] letters = code.ToCharArray();
            for (int changes = 0; changes < 3; changes++) letters[random.Next(letters.Length)] = (char)random.Next(33, 127);
            // A changed code may still be readable, which is allowed as long as it leads to no
            // infinite or undefined place.
            if (RoundCode.Read(new string(letters)) is { } round) Assert.True(float.IsFinite(round.PlaceAt(30).Length()));
        }
    }

    [Fact]
    public void ARoomSurvivesTheWayToFriendsAndNothingElseIsOne()
    {
        string[] rounds = [RoundCode.Write(Round("Ann", 60)), RoundCode.Write(Round("Bo", 61))];
        string code = RoomCode.Write(new RegattaRoom { rounds = [.. rounds] }, "Möwen & <b>");
        RegattaRoom got = RoomCode.Read($" {code[..90]}\n{code[90..]}")!;

        // The name comes back cleaned, so it is compared with what CleanName makes of it and not
        // with what was written.
        Assert.Equal((RoundCode.CleanName("Möwen & <b>"), 2), (got.name, got.rounds.Count));
        Assert.Equal(rounds, got.rounds);
        Assert.All(["", "room", "room..", rounds[0], code + ".x", code[5..], $"{code}.{string.Join('.', Enumerable.Repeat(rounds[0], 8))}", new string('.', 20_000)], static text => Assert.Null(RoomCode.Read(text)));
    }

    [Fact]
    public void AtEachGateOneKnowsWhoIsBeforeWhom()
    {
        Vector3[] gates = [OnCircle(0), OnCircle(0.25f), OnCircle(0.5f), OnCircle(0.75f)];
        var field = new RegattaField([Round("Greta", 60), Round("Tibor", 80)], gates);

        // Greta needs 15 seconds for each quarter and Tibor 20. At gate 1 they come at 15 and 20,
        // so 10 is first; at gate 2 at 30 and 40, so 35 is second. The index after the last gate
        // is the finish, at 60 and 80, where 90 is third.
        Assert.Equal(1, field.PlaceAt(1, 10));
        Assert.Equal(2, field.PlaceAt(2, 35));
        Assert.Equal(3, field.PlaceAt(gates.Length, 90));
        Assert.Equal(["Greta", "You", "Tibor"], field.OrderAt(3, 50, "You").Select(static one => one.Name));
    }

    /// <summary>
    /// ShownIn turns a row into an index from zero. With five rows and place 7 of 9, the first row
    /// keeps the leader and the others show 5 to 8, two before the player and one behind him. In
    /// the last place nobody is behind, so they move up to 6 to 9.
    /// </summary>
    [Theory]
    [InlineData(4, 5, "1 2 3 4 5")]
    [InlineData(1, 9, "1 2 3 4 5")]
    [InlineData(7, 9, "1 5 6 7 8")]
    [InlineData(9, 9, "1 6 7 8 9")]
    public void AShortListShowsTheLeaderAndThePlayer(int place, int count, string shown) =>
        Assert.Equal(shown, string.Join(' ', Enumerable.Range(0, 5).Select(row => RegattaField.ShownIn(row, 5, place, count) + 1)));

    [Fact]
    public void BetweenTwoGatesThePlacesAreThoseThatOneSees()
    {
        var field = new RegattaField([Round("Greta", 60), Round("Tibor", 80)], [OnCircle(0), OnCircle(0.25f), OnCircle(0.5f), OnCircle(0.75f)]);

        // The numbers are what is left to the next gate, so the smallest leads. The calls build on
        // each other: with 14.5 against 15 Tibor would be ahead, but the order from the call
        // before stays.
        Assert.Equal(["Greta", "Tibor", "You"], After(greta: 30, tibor: 40, you: 50));
        Assert.Equal(["Greta", "You", "Tibor"], After(greta: 10, tibor: 25, you: 20));
        // Wheel to wheel nobody has passed anybody.
        Assert.Equal(["Greta", "You", "Tibor"], After(greta: 5, tibor: 14.5f, you: 15));
        // One gate more counts before any distance, so Tibor leads although he has 70 left.
        field.Follow(1, 2, 70);
        Assert.True(field.HasChanged());
        Assert.Equal(["Tibor", "Greta", "You"], field.OrderNow("You"));
        Assert.Equal(3, field.PlaceNow);

        List<string> After(float greta, float tibor, float you)
        {
            field.Follow(0, 1, greta);
            field.Follow(1, 1, tibor);
            field.Follow(2, 1, you);
            field.HasChanged();
            return field.OrderNow("You");
        }
    }

    /// <summary>At each gate, by somebody who then only keeps his foot down.</summary>
    [Fact]
    public void TheWayBackWinsNothingAndLeadsThroughTheNextGate()
    {
        const float DrivesOn = 1.5f, Slowest = 15; // seconds
        using var test = new TestStage(GameContent.Shared);
        GameWorld world = GameWorld.GetOrMake();
        (world.ds, world.Data.gpd, world.Data.statsData, world.player, world.mainCarView) = (new DataService(new SaveFolder("")), new GlobalPlayerData(), new GlobalStats(), null, null);
        foreach (string part in (string[])["ground", "regatta"]) test.Stage.Content.Template($"world/{part}").Spawn();
        Regatta regatta = test.Stage.Scenes.FindFirst<Regatta>()!;
        Quorv_CarController car = test.Stage.Content.Template("vehicle/saloon").Spawn().Get<Quorv_CarController>()!;
        car.Transform.SetPose(regatta.line.Position, regatta.line.Rotation);
        // Kept in a variable because the throttle is set through it later; until then the car gets
        // no gas.
        var foot = new Quorv_Inputs();
        car.Inputs!.OverrideInputs(foot);
        Quorv_SceneManager.Instance.RegisterPlayer(car, isControllable: true, engineState: true);
        int passed = 0, touched = 0;
        foreach (PlayerGameWaypoint gate in regatta.gates)
        {
            gate.OnPlayerEntered += (_, _) => passed++;
            // Children of a gate without a CollisionWall are skipped.
            foreach (SceneObject buoy in gate.Object.Children) buoy.Get<CollisionWall>()?.OnPlayerCollided += (_, _) => touched++;
        }
        test.Run(10, Yard.Step);
        regatta.Invite();
        test.Run(250, Yard.Step);

        foot.throttleInput = 1;
        for (int gate = 1; gate <= regatta.gates.Count; gate++)
        {
            // Ends as soon as the gate is passed, or after 15 seconds, so that a car that is stuck
            // fails below instead of running forever.
            for (float seconds = 0; passed < gate && seconds < Slowest; seconds += Yard.Step) test.Run(1, Yard.Step);
            Assert.True((passed, touched) == (gate, 0), $"before gate {gate}: {passed} passed, {touched} touched, at {car.Transform.Position}");
            Vector3 next = (gate < regatta.gates.Count ? regatta.gates[gate].Transform : regatta.ball.Transform).Position;
            // Measured right at the gate, before he drives on, as PutBack must not leave him
            // nearer to the next one than this.
            float left = (next - car.Transform.Position).XZDistance();
            test.Run((int)(DrivesOn / Yard.Step), Yard.Step);
            // What he hits while driving straight on does not count, but from the way back to the
            // next gate a touch does.
            touched = 0;
            regatta.PutBack();
            Assert.True((next - car.Transform.Position).XZDistance() >= left && car.RB.Velocity == Vector3.Zero, $"gate {gate} was {left:0.0} m before the next, and now it is {(next - car.Transform.Position).XZDistance():0.0} m");
        }
    }
}

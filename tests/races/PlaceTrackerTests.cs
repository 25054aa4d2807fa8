/*
 * Checks how the tracker counts laps, ranks drivers, judges shortcuts, takes cars back and reckons
 * times and gaps. No car is driven: the tests move the head points of runners and call Step for
 * each 0.02 s, so times follow from way and speed. Begin sets the course and the counters and
 * starts a lap race; for sprints and timed races the test places the runners and starts the race
 * itself. Drive goes round the circle, Walk along the straight, Run lets time pass, and whoever is
 * not moved stands still meanwhile.
 */
using System.Numerics;

namespace Kestrum.Tests;

public class PlaceTrackerTests
{
    const float Step = 0.02f;
    readonly RaceCarsPlaceTracker tracker = new();
    readonly Runner player = new("player"), rival = new("rival");
    /// <summary>
    /// Counted by the handlers that Begin adds. xUnit makes a new instance for each case, so both
    /// start at zero.
    /// </summary>
    int overs, laps;

    [Fact]
    public void ALapBeginsAtTheLineForWhoeverStartsBehindIt()
    {
        Begin(Lines.Circle(), laps: 2, player: 0.98f, rival: 0.99f);
        Assert.True(player.RaceData.ignoreFirstLap);
        Assert.Equal((2, 1), (player.RaceData.Place, rival.RaceData.Place));

        // Crossing the line at 1 only begins the first lap, so neither Lap nor the event counts
        // it. The crossings at 2 and 3 complete the two laps.
        Drive(from: 0.98f, to: 1.5f, seconds: 20);
        Assert.Equal((0, 0, 1), (player.RaceData.Lap, laps, player.RaceData.Place));
        Drive(1.5f, 2.5f, 40);
        Assert.Equal((1, 1, false), (player.RaceData.Lap, laps, player.HasStopped));
        Drive(2.5f, 3.02f, 21);

        Assert.Equal((2, true, true, 1), (player.RaceData.Lap, player.RaceData.IsFinished, player.HasStopped, overs));
        // 60 seconds have passed at 2.5. The last piece covers 0.52 rounds in 21 s and reaches the
        // line at 3 after about 20.2 s, which makes 80.2.
        Assert.InRange(player.RaceData.FinishTime, 80, 81.1f); // as a stopwatch has it
        Assert.Equal([player, rival], tracker.Participants);
        Assert.True(rival.RaceData.FinishTime > player.RaceData.FinishTime);
    }

    /// <summary>Neither over the infield nor by driving to and fro across the line.</summary>
    [Fact]
    public void OnlyWhoeverDrivesRoundHasDrivenALap()
    {
        Begin(Lines.Circle(), laps: 1, player: 0.99f, rival: 0.98f);
        Drive(0.99f, 1.02f, 1);
        for (int i = 0; i < 4; i++)
        {
            Drive(1.02f, 0.97f, 1);
            Drive(0.97f, 1.02f, 1);
        }
        Assert.Equal(0, player.RaceData.Lap);

        player.headPoint = Lines.On(0.3f); // straight across
        Run(1);
        Assert.Equal((true, true), (player.RaceData.IsOffCourse, player.RaceData.HasCutAcross));
        Assert.InRange(player.RaceData.Projection.percent, 0, 0.1f);
        // He drives the rest of the round properly and crosses the line, but the part before 0.3
        // was left out, so it makes no lap. The round after it, from just behind the line, does.
        Drive(0.3f, 1.05f, 30);
        Assert.Equal((0, 0), (player.RaceData.Lap, overs));

        Drive(0.02f, 1.01f, 40);
        Assert.Equal((1, 1), (player.RaceData.Lap, overs));
    }

    /// <summary>He flies off the outside of the bend, comes back further on, and has his lap.</summary>
    [Theory]
    [InlineData(0.3f)]
    [InlineData(0.9f)]
    public void WhoeverFliesOffAndDrivesAsFarHasLeftNothingOut(float leaves)
    {
        Begin(Lines.Circle(), laps: 2, player: 0, rival: 0.98f);
        Drive(0, leaves, 10);
        Drive(leaves, leaves + 0.2f, 5, aside: 35);
        Assert.True(player.RaceData.IsOffCourse);
        // His way goes on growing while he is off the course: from 0.3 it has to reach 0.45 to
        // 0.51. From 0.9 he passes the line out there, and the lower bound stays at 0.95.
        Assert.InRange(player.RaceData.Way, MathF.Min(leaves + 0.15f, 0.95f), leaves + 0.21f);
        Drive(leaves + 0.2f, leaves + 0.22f, 1);
        Assert.Equal((false, false), (player.RaceData.IsOffCourse, player.RaceData.HasCutAcross));
        Drive(leaves + 0.22f, 1.3f, 10);
        Assert.Equal((1, false), (player.RaceData.Lap, player.RaceData.IsOffCourse));
        Assert.InRange(player.RaceData.Way, 1.27f, 1.33f);
    }

    /// <summary>He slips off, drives beside a straight, perhaps with a turn to and fro, and comes back where he then is.</summary>
    [Theory]
    [InlineData(100, 112)]
    [InlineData(100, 300)]
    [InlineData(100, 60)]
    public void WhoeverGainsNothingBesideTheRoadGoesOnWhereHeComesBack(float leaves, float comesBack)
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        (player.headPoint, rival.headPoint) = (new Vector3(0, 0, 1), new Vector3(-1, 0, 3));
        tracker.BeginSprintRace([player, rival]);
        Walk(player, leaves, 5);
        // Leads 30 m aside within 10 m of way. Walk keeps the X it finds, so the next piece runs
        // beside the road: a little further, far ahead or back, depending on the case.
        Cross(30, leaves + 10);
        Walk(player, comesBack, 10);
        Assert.False(player.RaceData.HasCutAcross);
        Cross(0, comesBack + 10);
        Walk(player, 320, 10);
        Assert.Equal((false, false), (player.RaceData.IsOffCourse, player.RaceData.HasCutAcross));
        // The straight is 400 m long, so 320 m are 0.8, whatever he did beside it.
        Assert.Equal(0.8f, player.RaceData.Way, 0.01f);

        void Cross(float aside, float to)
        {
            Vector3 from = player.headPoint;
            for (int i = 1; i <= 100; i++)
            {
                player.headPoint = Vector3.Lerp(from, new Vector3(aside, 0, to), i / 100f);
                tracker.Step(Step);
                Assert.False(player.RaceData.HasCutAcross);
            }
        }
    }

    [Fact]
    public void WhoeverCutsAcrossIsNoFurtherThanHeIs()
    {
        Begin(Lines.Circle(), laps: 2, player: 0, rival: 0.98f);
        Drive(0, 0.1f, 4);
        for (float at = 0.1f; at < 0.6f; at += 0.02f)
        {
            // Runs 44 m inside the line, on a circle of 20 m radius, where the same share of a
            // round is less than a third of the way.
            Drive(at, at + 0.02f, 0.3f, aside: -44);
            Assert.InRange(player.RaceData.Way, 0.09f, at + 0.03f);
        }
    }

    /// <summary>Near the road everything counts, but in a town the houses of a corner stand that near, too.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NobodyGainsByTheWayBehindACorner(bool inTown)
    {
        const float leaves = 0.1f, returns = 0.38f;
        tracker.KeepsToStreets = inTown;
        Begin(Lines.Circle(), laps: 2, player: 0, rival: 0.98f);
        Drive(0, leaves, 4);
        // Takes the chord in 200 steps, 4 seconds. It is about 99 m long, where the bend has about
        // 113 m, and is at most some 23 m away from the road.
        for (float share = 0; share < 1; share += 0.005f)
        {
            player.headPoint = Vector3.Lerp(Lines.On(leaves), Lines.On(returns), share);
            tracker.Step(Step);
        }
        Drive(returns, returns + 0.02f, 1);
        Assert.Equal(inTown, player.RaceData.HasCutAcross);

        player.headPoint = tracker.TakeBack(player.RaceData).position;
        Run(1);
        // In town he is put back to where he left the road at 0.1. Elsewhere the chord counted,
        // and he stays near 0.38.
        Assert.Equal(inTown ? leaves : returns, player.RaceData.Way, 0.04f);
        Assert.False(player.RaceData.HasCutAcross);
    }

    /// <summary>He has driven a lot there, and in the middle of the town another street is suddenly nearer.</summary>
    [Fact]
    public void BesideTheCourseNobodyGetsOnFasterThanHeDrives()
    {
        Begin(Lines.Circle(), laps: 2, player: 0, rival: 0.98f);
        Drive(0, 0.1f, 4);
        // Here the second number is the distance from the centre, not from the road. The to and
        // fro adds up to more than 180 m driven without any gain along the course.
        foreach (float aside in (float[])[8, 40, 8, 40, 8]) Cross(Lines.On(0.1f, aside));
        float before = player.RaceData.Way;
        Cross(Lines.On(0.3f, 8));
        // The last crossing is only about 9 m long, but the nearest road moves on by 0.2 rounds,
        // some 80 m. At most 25 m of that may be credited.
        Assert.InRange((player.RaceData.Way - before) * tracker.TrackLength, 0, 25);

        void Cross(Vector3 to)
        {
            Vector3 from = player.headPoint;
            for (int i = 1; i <= 100; i++)
            {
                player.headPoint = Vector3.Lerp(from, to, i / 100f);
                tracker.Step(Step);
            }
        }
    }

    /// <summary>Whether he cut the bend, flew out of it, got lost or only slid along beside it; and no lap that he has driven is undone.</summary>
    [Theory]
    [InlineData(0.3f, -30, 0.3f)]
    [InlineData(0.3f, 15, 0.3f)]
    [InlineData(0.3f, 60, 0.3f)]
    [InlineData(0.3f, 9, 0.4f)]
    [InlineData(0.98f, 15, 1)]
    public void WhoeverIsTakenBackStandsWhereHeLeftTheRoad(float leaves, float aside, float expected)
    {
        Begin(Lines.Circle(), laps: 3, player: 0, rival: 0.98f);
        Drive(0, leaves, 10);
        Drive(leaves, leaves + 0.1f, 2, aside);

        player.headPoint = tracker.TakeBack(player.RaceData).position;
        // TakeBack only names a place. The test moves the head point there itself, and the tracker
        // needs a step to see it before the way is read.
        Run(Step);

        Assert.Equal((false, expected), (player.RaceData.IsOffCourse, MathF.Round(player.RaceData.Way, 1)));
        Drive(player.RaceData.Way, 1.5f, 20);
        Assert.Equal(1, player.RaceData.Lap);
    }

    /// <summary>He runs into the same wall once more, and loses no more of his way by it.</summary>
    [Fact]
    public void WhoeverIsTakenBackAgainAndAgainStaysWhereHeIs()
    {
        Begin(Lines.Circle(), laps: 3, player: 0, rival: 0.98f);
        Drive(0, 0.5f, 10);
        Vector3 first = tracker.TakeBack(player.RaceData).position;
        for (int i = 0; i < 3; i++)
        {
            player.headPoint = first;
            Run(Step);
            Assert.Equal(first, tracker.TakeBack(player.RaceData).position);
        }
    }

    /// <summary>A third of a circle back, ahead is another way.</summary>
    [Fact]
    public void WhoeverDroveBackIsShownTheWayOfTheStreetHeIsIn()
    {
        Begin(Lines.Circle(), laps: 2, player: 0, rival: 0.98f);
        Drive(0, 0.6f, 20);
        Drive(0.6f, 0.3f, 20);
        SplineProjection seen = tracker.FindOnWay(player.RaceData);
        Assert.InRange(seen.percent, 0.28f, 0.32f);
        // The direction of the road at 0.6 is turned by 108 degrees from that at 0.3, so a forward
        // taken from the furthest point reached would make this product negative.
        Assert.True(Vector3.Dot(seen.forward, Lines.On(0.32f) - Lines.On(0.3f)) > 0);
    }

    [Fact]
    public void ASprintEndsAtItsLastPoint()
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        (player.headPoint, rival.headPoint) = (new Vector3(1, 0, -5), new Vector3(-1, 0, 3));
        tracker.BeginSprintRace([player, rival]);
        // He starts 5 m before the first point, and his part of the way is held at 0 instead of
        // going below it.
        Assert.Equal(0, player.RaceData.Projection.percent);

        Walk(player, 399.9f, 20);
        Assert.Equal((0, 1), (overs, player.RaceData.Place));
        Walk(player, 401, 0.1f);
        Assert.Equal((1, 1f), (overs, player.RaceData.Projection.percent));
        Run(5);
        Assert.Equal(1, overs);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NobodyWinsAgainstTheClockByWaiting(bool isAlone)
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        (player.headPoint, rival.headPoint) = (new Vector3(0, 0, 9), new Vector3(0, 0, 0));
        tracker.BeginTimedRace(10, isAlone ? [player] : [player, rival]);

        Run(11);

        // The player stands 9 m ahead of the rival and still gets place 2, also when he is alone.
        // The time left ends at 0 although the clock ran a second longer.
        Assert.Equal((1, 0, 2, false), (overs, tracker.TimeLeft, player.RaceData.Place, player.RaceData.IsFinished));
    }

    /// <summary>A lap behind is a lap behind, also for who happens to drive beside the winner.</summary>
    [Fact]
    public void TimesOfThoseStillUnderWayFollowTheirPlaces()
    {
        Begin(Lines.Circle(), laps: 2, player: 0, rival: 0);
        var last = new Runner("last");
        last.headPoint = Lines.On(0);
        tracker.BeginLapRace([player, rival, last]);
        // 50 steps are a second: the player has his two rounds after 40 s, the rival would need 44
        // and the last one 80. The last has driven one round when the player finishes, so both are
        // at the same spot of the circle.
        for (int i = 0; i < 2100 && overs == 0; i++)
        {
            player.headPoint = Lines.On(i / 1000f);
            rival.headPoint = Lines.On(i / 1100f);
            last.headPoint = Lines.On(i / 2000f);
            tracker.Step(Step);
        }

        Assert.Equal([player, rival, last], tracker.Participants);
        Assert.InRange(rival.RaceData.FinishTime, 43, 45);
        Assert.InRange(last.RaceData.FinishTime, 75, 85);
    }

    /// <summary>Both start from rest and never stop getting faster; he needs a quarter longer.</summary>
    [Fact]
    public void WhoGetsFasterIsExpectedSooner()
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        (player.headPoint, rival.headPoint) = (new Vector3(1, 0, 0), new Vector3(-1, 0, 0));
        tracker.BeginSprintRace([player, rival]);
        for (float time = Step; overs == 0; time += Step)
        {
            player.headPoint = new Vector3(1, 0, time * time);
            rival.headPoint = new Vector3(-1, 0, time * time * 0.64f);
            tracker.Step(Step);
        }
        // The player needs 20 s for 400 m, and the rival, at 0.64 of his way, 25. He is then at
        // 256 m with 25.6 m/s; reckoned at that steady speed he would arrive after 25.6 s, outside
        // the tolerance.
        Assert.Equal(25, rival.RaceData.FinishTime, 0.3f);
    }

    /// <summary>He stood still for ten seconds after the winner had arrived, and whoever is still behind him is not expected before him.</summary>
    [Fact]
    public void WhoArrivesLaterHasTheTimeThatHeDrove()
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        var last = new Runner("last");
        (player.headPoint, rival.headPoint, last.headPoint) = (new Vector3(1, 0, 0), new Vector3(-1, 0, 0), Vector3.Zero);
        tracker.BeginSprintRace([player, rival, last]);
        Walk(last, 290, 10);
        Walk(rival, 300, 10);
        Walk(player, 401, 10);
        Assert.Equal((1, false), (overs, rival.RaceData.IsFinished));

        // The race is over for the player after 30 s, but the tracker has to be stepped on: the
        // rival stands until 40 s and reaches 400 m just before 45 s, which replaces what was
        // expected of him.
        Run(10);
        Walk(rival, 401, 5);
        Assert.Equal((true, 2, 1, 1), (rival.RaceData.IsFinished, rival.RaceData.Place, player.RaceData.Place, overs));
        Assert.InRange(rival.RaceData.FinishTime, 44.7f, 45.1f);
        Assert.True(last.RaceData.FinishTime > rival.RaceData.FinishTime);
    }

    /// <summary>He drove the first half in ten seconds and the rest in five; the player comes by later and slower.</summary>
    [Fact]
    public void GapsAreTrueAlsoToWhoHasArrived()
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        (player.headPoint, rival.headPoint) = (new Vector3(1, 0, 0), new Vector3(-1, 0, 0));
        tracker.BeginSprintRace([player, rival]);
        Walk(rival, 200, 10);
        Walk(rival, 401, 5);
        Assert.True(rival.RaceData.IsFinished);

        Walk(player, 100, 10);
        // Negative means that the other one is ahead. The rival was at 100 m after 5 s and the
        // player gets there after 25. At 300 m it is 12.5 against 35 seconds.
        Assert.Equal(-20, tracker.Gap(player, rival), 0.1f);
        Walk(player, 300, 10);
        Assert.Equal(-22.5f, tracker.Gap(player, rival), 0.1f);
        Walk(player, 399.9f, 10);
        Assert.Equal(-30, tracker.Gap(player, rival), 0.1f);
        Walk(player, 401, 0.1f);
        Assert.Equal(-30, tracker.Gap(player, rival), 0.2f);
    }

    /// <summary>He is nearly caught while he stands, and afterwards only as far ahead as he is.</summary>
    [Fact]
    public void WhoStoodAtAWallHasNoLeadOfTheTimeThatHeStood()
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        (player.headPoint, rival.headPoint) = (new Vector3(1, 0, 0), new Vector3(-1, 0, 0));
        tracker.BeginSprintRace([player, rival]);
        Walk(player, 200, 10);
        Walk(rival, 180, 10);
        // Between 180 and 200 m the player drove one second. The ten seconds he has stood since do
        // not count as a lead.
        Assert.Equal(1, tracker.Gap(player, rival), 0.1f);

        Walk(player, 300, 5);
        // From 180 to 300 m there are 120 m, which at his 20 m/s make 6 s. Put back to 240 m he
        // has 60 m left, and so 3 s.
        Assert.Equal(6, tracker.Gap(player, rival), 0.1f);
        player.headPoint = new Vector3(1, 0, 240); // back to the road
        Run(Step);
        Assert.Equal(3, tracker.Gap(player, rival), 0.1f);
    }

    [Fact]
    public void WhoStoodAtAWallLeadsByWhatThatWayTakesAtThePaceOfTheRace()
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        (player.headPoint, rival.headPoint) = (new Vector3(1, 0, 0), new Vector3(-1, 0, 0));
        tracker.BeginSprintRace([player, rival]);
        Walk(player, 200, 10);
        Walk(player, 210, 10);
        Walk(rival, 190, 10);
        // The player needed more than 10 s for the 20 m between them, because he crept along at 1
        // m/s. What counts is the pace of the whole race, 210 m in 30 s, which is 7 m/s.
        Assert.Equal(20 / 7f, tracker.Gap(player, rival), 0.1f);
    }

    /// <summary>The slow second was first where the player is now, and has been passed since.</summary>
    [Fact]
    public void NobodyFurtherAheadSeemsNearer()
    {
        Begin(Lines.Straight(), laps: 1, isLap: false);
        var second = new Runner("second");
        (second.headPoint, rival.headPoint, player.headPoint) = (new Vector3(0, 0, 20), new Vector3(2, 0, 10), new Vector3(-2, 0, 1));
        tracker.BeginSprintRace([player, rival, second]);
        Walk(second, 150, 26);
        // The second started at 20 m and so has never been where the player stands, at 1 m; there
        // is no time to compare, and the gap is not a number.
        Assert.True(float.IsNaN(tracker.Gap(player, second)));

        Walk(rival, 300, 10);
        Walk(player, 100, 10);
        Assert.Equal(-10, tracker.Gap(player, second), 0.2f);
        // From 100 to 150 m the second took 10 s at 5 m/s. The rival drove his 200 m from there in
        // about 7, but as he is ahead of the second, his gap may not be the smaller one.
        Assert.Equal(-10, tracker.Gap(player, rival), 0.2f);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)]
    public void ForcedEnds(bool win, int place)
    {
        Begin(Lines.Circle(), laps: 3, player: 0.1f, rival: 0.2f);
        tracker.ForcePlayerWin(win);
        Assert.Equal((place, 3 - place, 1, true), (player.RaceData.Place, rival.RaceData.Place, overs, tracker.IsOver()));
    }

    [Fact]
    public void ARunningRaceLeavesNoGarbage()
    {
        Begin(Lines.Circle(), laps: 9, player: 0.1f, rival: 0.2f);
        Run(1);
        // The second of running before this keeps the first steps out of the count, and with nine
        // laps the race does not end during it.
        Assert.Equal(0, Allocated.By(() => Drive(0.2f, 0.4f, 4)));
    }

    /// <summary>
    /// Call it once per test, as each call adds the handlers again and events would count double.
    /// The head points it sets lie on the circle, so tests on the straight put in their own before
    /// they begin the race.
    /// </summary>
    void Begin(RaceSplineData line, int laps, float player = 0, float rival = 0, bool isLap = true)
    {
        tracker.SetData(line, laps, isLap);
        tracker.OnRaceOver += () => overs++;
        tracker.OnLapsUpdated += () => this.laps++;
        (this.player.headPoint, this.rival.headPoint) = (Lines.On(player), Lines.On(rival));
        if (isLap) tracker.BeginLapRace([this.player, this.rival]);
    }

    /// <summary>
    /// Values above 1 go on into the next round, and a smaller to drives backwards. The radius of
    /// the course is 64 m: a positive aside leads outside it, a negative one inside. The first step
    /// already lies past from, so a runner who was elsewhere jumps there.
    /// </summary>
    void Drive(float from, float to, float seconds, float aside = 0)
    {
        int steps = (int)MathF.Round(seconds / Step);
        for (int i = 1; i <= steps; i++)
        {
            player.headPoint = Lines.On(from + (to - from) * i / steps, 64 + aside);
            tracker.Step(Step);
        }
    }

    /// <summary>
    /// Moves one runner at even speed to a Z in metres and keeps his X. Time passes for the others
    /// too, so walks that follow each other add up: two of 10 s make 20 s of race.
    /// </summary>
    void Walk(Runner who, float to, float seconds)
    {
        int steps = (int)MathF.Round(seconds / Step);
        Vector3 from = who.headPoint;
        for (int i = 1; i <= steps; i++)
        {
            who.headPoint = Vector3.Lerp(from, new Vector3(from.X, 0, to), (float)i / steps);
            tracker.Step(Step);
        }
    }

    void Run(float seconds)
    {
        // A started step counts as a whole one, so Run(Step) makes exactly one.
        for (int i = 0; i < seconds / Step; i++) tracker.Step(Step);
    }
}

/*
 * Checks race lines and what stands along them. A straight line is spoilt on purpose, written to a
 * content folder and read by the content check, which has to name the mistake. Lines of the
 * career, drag races aside, are walked in steps to compare their bends with the turns announced in
 * their scenes. A field of runners at the start shows where a stuck one is put back.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class RaceLineTests
{
    /// <summary>Found before a player meets them.</summary>
    [Theory]
    [InlineData("as it is", "")]
    [InlineData("a gap", "point 21 is 16.0 m from the one before")]
    [InlineData("back", "the way leads back at point 20")]
    [InlineData("a lane beside it", "though the way between them is long")]
    public void LinesAreChecked(string fault, string told)
    {
        RaceSplineData line = Lines.Straight();
        ref RaceSplineData.Point point = ref line.points[20];
        // Points lie 8 m apart, so moving those from 21 on by another 8 leaves 16 m behind point
        // 20.
        if (fault == "a gap") for (int i = 21; i < line.points.Length; i++) line.points[i].position.Z += 8;
        if (fault == "back") point.percent = 0;
        // From point 26 on the line leads back 5 m to the east: point 26 lies beside point 25 at
        // 200 m, and point 50 beside point 1 at 8 m, 49 points later.
        if (fault == "a lane beside it") for (int i = 26; i < line.points.Length; i++) line.points[i] = line.points[i] with { position = new Vector3(5, 0, (51 - i) * 8), forward = -Vector3.UnitZ };

        using var folder = new ContentFolder(("line.jsonc", Write(line)));
        IReadOnlyList<Mistake> found = new Content(folder.Folder, Kestrum.ContentFolder.Code).Check();

        Assert.Equal(told == "", found.Count == 0);
        Assert.True(told == "" || found.Any(mistake => mistake.ToString().Contains(told)), string.Join('\n', found));
    }

    [Fact]
    public void EveryBendIsAnnouncedWhereTheRoadIsStillStraight()
    {
        using var test = new TestStage(GameContent.Open());
        List<RaceTurn> turns = [];
        foreach (RaceMeta race in test.Stage.Content.Asset<CareerDb>(CareerDb.File).chapters.SelectMany(static chapter => chapter.levels).SelectMany(static level => level.raceMetas).DistinctBy(static race => race.splineData))
        {
            if (race.raceType == ERaceType.DragRace) continue;
            var line = new DrivingLine(race.splineData);
            test.Stage.Content.Template($"scenes/{race.racePathSceneName}").Spawn().GetInTree(turns, includeInactive: true);
            // A bend counts where the direction changed by less than 10° over the last 60 m and
            // changes by more than 60° over the next 120, hence the margins at both ends of the
            // line.
            for (float along = 60; along < line.Length - 120; along += 10)
                if (Turning(along - 60, along) < 10 && Turning(along, along + 120) > 60)
                    Assert.True(turns.Exists(turn => line.Ahead(along, line.Find(turn.Transform.Position)) is > -20 and < 150), $"{race.racePathSceneName}: nobody tells of the bend after {along} m");
            foreach (RaceTurn turn in turns.Where(static turn => turn.turn != ETurn.Ahead))
            {
                turn.FindOn(line);
                Assert.True(Turning(turn.begins - 20, turn.begins) < 20, $"{race.racePathSceneName}: who is told of {turn.Object.Name} at {turn.begins} m is in it already");
            }
            turns.Clear();

            // Only the directions at both ends are compared, so a left and a right bend between
            // them cancel out. Rounding can push the dot product past 1, where Acos gives NaN, and
            // no comparison with NaN holds.
            float Turning(float from, float to) => MathF.Acos(Math.Clamp(Vector3.Dot(line.Forward(from), line.Forward(to)), -1, 1)) * 180 / MathF.PI;
        }
    }

    /// <summary>Whoever is taken back to the road while the whole field stands at the start.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ThereIsAlwaysRoomOnTheRoadAndAWayAhead(bool isClosed)
    {
        var line = new DrivingLine(isClosed ? Lines.Circle() : Lines.Straight());
        var race = new RaceDataContainer();
        for (int i = 0; i < 4; i++) race.participants.Add(new Runner($"{i}") { headPoint = line.Place(2 + 7 * i, 0) });

        // They stand at 2, 9, 16 and 23 m, and each search begins 5 m behind the stuck one: for
        // the first at about -3 m.
        foreach (IRaceCar stuck in race.participants)
        {
            (float place, _) = RaceUtils.FreePlace(race, stuck, line, line.Find(stuck.position) - 5);
            Assert.All(race.participants, other => Assert.True(other == stuck || Vector3.Distance(other.position, line.Place(place, 0)) >= 6));
            // Ten metres along the circle are 9.99 m straight across, so both kinds of line fit
            // the same range.
            Assert.InRange(Vector3.Distance(line.Place(place, 0), line.Place(place + 10, 0)), 9, 11);
        }
    }

    static string Write(RaceSplineData line)
    {
        // Invariant, since a decimal comma would break the JSON. Only the Z of forward is written
        // and right is fixed, so this fits lines that run north or south.
        IEnumerable<string> points = line.points.Select(point => FormattableString.Invariant(
            $"{{ \"position\": [{point.position.X}, 0, {point.position.Z}], \"forward\": [0, 0, {point.forward.Z}], \"right\": [1, 0, 0], \"percent\": {point.percent} }}"));
        return $"{{ \"RaceSplineData\": {{ \"totalLength\": {line.totalLength}, \"points\": [{string.Join(", ", points)}] }} }}";
    }
}

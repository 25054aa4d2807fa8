using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class BackToRoadTests
{
    const float Looks = 2.5f, Side = 1.1f, Gains = 0.5f, Dearest = 60, Brakes = 15, Sharp = 20, Sees = 12, Faces = 0.98f; // seconds until somebody steers again, metres, 11 degrees at most

    /// <summary>Wherever he left the road, he is back near there, never further on, and looks along it, and whoever keeps his foot down and only looks up after a moment is still on it.</summary>
    [Theory]
    [InlineData("harbor")]
    [InlineData("long")]
    [InlineData("market")]
    [InlineData("hill")]
    [InlineData("full")]
    [InlineData("back")]
    [InlineData("short")]
    [InlineData("moll")]
    public void TheRoadIsNearAndTheWayAheadFree(string path)
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        using var test = new TestStage(content);
        content.Template(path switch { "moll" => "world/yard", "full" or "back" or "short" => "world/pan", _ => "world/harbor" }).Spawn();
        RaceSplineData spline = content.Asset<RaceSplineData>($"races/path_{path}");
        var line = new DrivingLine(spline);
        List<ParkedCar> parked = [];
        test.Stage.Scenes.FindAll(parked);
        foreach (ParkedCar one in parked) one.Object.Active = false;
        var car = content.Template("races/cars/greta").Spawn().Get<RaceCarAiView>()!;
        var race = new RaceDataContainer { playerRaceCar = car, participants = { car } };
        var foot = new Quorv_Inputs { throttleInput = 1 };
        SceneObject course = content.Template($"scenes/path_{path}").Spawn();
        course.GetInTree(race.turns, includeInactive: true);
        foreach (RaceTurn turn in race.turns) turn.FindOn(line);
        course.Active = false;
        race.tracker.SetData(spline, 1, spline.IsClosed);
        car.EngineOn();
        car.quorv.SetCanControl(true);
        car.quorv.Inputs!.OverrideInputs(foot);
        if (spline.IsClosed) race.tracker.BeginLapRace(race.participants);
        else race.tracker.BeginSprintRace(race.participants);

        List<string> crashes = [];
        for (float along = 20; along < line.Length - 40; along += 20)
        {
            int next = Array.FindIndex(spline.points, point => point.percent * line.Length > along);
            car.RaceData.highestWaypointIndex = car.RaceData.LeftBefore = car.RaceData.SafeBefore = next;
            RaceUtils.ReturnToTrack(race, car, line);
            float at = line.Find(car.position);
            RaceTurn? missed = race.turns.Find(turn => turn.turn != ETurn.Ahead && turn.along - turn.begins < Sharp && along > turn.begins && along < 2 * turn.along - turn.begins);
            if (missed != null && at > missed.begins - Brakes) crashes.Add($"{along:0} m, put to {at:0}: in the bend from {missed.begins:0}");
            if (along - at is < -Gains or > Dearest) crashes.Add($"{along:0} m, put to {at:0}");
            if (Vector3.Dot(car.Transform.Forward, Vector3.Normalize(Middle(at + Sees) - Middle(at))) < Faces) crashes.Add($"{along:0} m, put to {at:0}: turned away from the road");
            for (float seconds = 0; seconds < Looks; seconds += Yard.Step)
            {
                test.Run(1, Yard.Step);
                float now = line.Find(car.position), aside = line.Aside(car.position, now);
                if (aside < line.RightRoom(now) - Side && -aside < line.LeftRoom(now) - Side && (car.quorv.speed > 15 || seconds < 2)) continue;
                crashes.Add($"{along:0} m, put to {at:0}: off after {seconds:0.0} s, {car.quorv.speed:0} km/h, {aside:0.0} of {line.LeftRoom(now):0.0} {line.RightRoom(now):0.0}");
                break;
            }
        }
        Assert.True(crashes.Count == 0, string.Join('\n', crashes));

        Vector3 Middle(float along) => line.Place(along, (line.RightRoom(along) - line.LeftRoom(along)) / 2);
    }

    [Theory]
    [InlineData(8, false, 150, 165)] // on the pavement behind it
    [InlineData(25, true, 60, 85)] // flew on
    public void OnlyWhoMissedABendComesBackBeforeIt(float aside, bool isOffCourse, float least, float most)
    {
        using var test = new TestStage();
        test.AddFloor();
        RaceSplineData road = Lines.Straight();
        var car = new Runner("player");
        var race = new RaceDataContainer { playerRaceCar = car, participants = { car }, turns = { new RaceTurn { turn = ETurn.Left, begins = 100, along = 110 } } };
        race.tracker.SetData(road, 1, isLap: false);
        RacerData data = car.RaceData;
        (data.highestWaypointIndex, data.LeftBefore, data.SafeBefore, data.IsOffCourse, data.Head) = (21, 21, 10, isOffCourse, new Vector3(aside, 0, 160));
        data.Projection = new SplineProjection { wpIndex = 20, position = road.points[20].position, forward = Vector3.UnitZ, right = Vector3.UnitX, percent = road.points[20].percent };
        RaceUtils.ReturnToTrack(race, car, new DrivingLine(road));
        Assert.InRange(car.position.Z, least, most);
    }

    /// <summary>The others come at full speed, and he does not even see them yet.</summary>
    [Fact]
    public void NobodyRamsWhoeverWasJustPutBack()
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        using var test = new TestStage(content);
        test.AddFloor();
        RaceCarAiView[] cars = [.. new[] { "greta", "tibor" }.Select(name => content.Template($"races/cars/{name}").Spawn().Get<RaceCarAiView>()!)];
        RaceSplineData road = Lines.Straight();
        var race = new RaceDataContainer { playerRaceCar = cars[0], participants = { cars[0], cars[1] } };
        race.tracker.SetData(road, 1, isLap: false);
        cars[0].RaceData.highestWaypointIndex = cars[0].RaceData.LeftBefore = cars[0].RaceData.SafeBefore = 13;
        cars[1].WarpTo(new Vector3(0, 0.3f, -40), Quaternion.Identity);
        RaceUtils.ReturnToTrack(race, cars[0], new DrivingLine(road));
        // While he stands there, and once he has driven on for a while.
        foreach (bool drives in new[] { false, true })
        {
            if (drives) cars[0].quorv.RB.Velocity = 14 * Vector3.UnitZ;
            test.Run((int)(3 / Yard.Step), Yard.Step);
            Vector3 stands = cars[0].position;
            cars[0].quorv.RB.Velocity = default;
            cars[1].WarpTo(stands - 15 * Vector3.UnitZ, Quaternion.Identity);
            cars[1].quorv.RB.Velocity = 25 * Vector3.UnitZ;
            test.Run((int)(1.2f / Yard.Step), Yard.Step);
            Assert.Equal(drives, Vector3.Distance(stands, cars[0].position) > 1);
        }
    }

    [Fact]
    public void WhatWasRunOverThereIsClearedAway()
    {
        using var test = new TestStage();
        test.AddFloor();
        SceneObject[] bins = [.. new[] { 94, 100 }.Select(along => test.AddBox(new Vector3(1, 0.5f, along), Vector3.One).Object)];
        foreach (SceneObject bin in bins) bin.Add(new Quorv_Prop());
        test.AddBox(bins[0].Transform.Position + 2 * Vector3.UnitY, Vector3.One);
        test.Run(50, Yard.Step);
        RaceSplineData road = Lines.Straight();
        var car = new Runner("player") { RaceData = { highestWaypointIndex = 13, LeftBefore = 13 } };
        var race = new RaceDataContainer { playerRaceCar = car, participants = { car } };
        race.tracker.SetData(road, 1, isLap: false);
        RaceUtils.ReturnToTrack(race, car, new DrivingLine(road));
        Assert.Equal((96, false, true), ((int)MathF.Round(car.position.Z), bins[0].Active, bins[1].Active));
    }
}

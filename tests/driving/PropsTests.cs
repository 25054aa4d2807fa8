/*
 * Tests things that stand or move about the world: that the spawned parts allocate nothing while
 * they idle, that a ball dropped around the hoop comes down, and that the town's drivers keep
 * clear of the buoys. Each test builds its own stage from a few templates and advances it in small
 * steps, by running frames or by handing the drivers their time.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class PropsTests
{
    [Fact]
    public void WhatWaitsInTheYardCostsNothing()
    {
        using var test = new TestStage(GameContent.Shared);
        GameWorld world = GameWorld.GetOrMake();
        (world.Data.gpd, world.Data.statsData, world.player, world.mainCarView) = (new GlobalPlayerData(), new GlobalStats(), null, null);
        foreach (string part in (string[])["props", "winter", "regatta", "tunnel"]) test.Stage.Content.Template($"world/{part}").Spawn();
        test.Stage.Scenes.FindFirst<Winter>()!.things.Active = true;
        // These two seconds let whatever is allocated once be allocated before the measuring
        // begins.
        test.Run(120, 1 / 60f);
        Assert.Equal(0, Allocated.By(() => test.Run(120, 1 / 60f)));
    }

    /// <summary>Wherever it comes down on the ring, behind it or on the board.</summary>
    [Fact]
    public void NoBallStaysInTheHoop()
    {
        using var test = new TestStage(GameContent.Shared);
        GameWorld.GetOrMake().player = null;
        // Its top is at 5.65 + 0.5 = 6.15 m, a floor for the ball to land on.
        test.Add("yard").Add(new BoxCollider { Size = new Vector3(60, 1, 60), Center = new Vector3(630, 5.65f, 430) });
        test.Stage.Content.Template("world/home").Spawn();
        Ball ball = test.Stage.Scenes.FindFirst<Ball>()!;
        Transform ring = test.Stage.Scenes.FindFirst<Basketball>()!.Transform;
        test.Run(10, 1 / 60f);
        foreach (float aside in (float[])[-0.25f, -0.12f, 0, 0.12f, 0.25f])
            foreach (float ahead in (float[])[-0.33f, -0.25f, -0.16f, 0, 0.2f])
            {
                // The same ball is used for all 25 drops, so what is left of the last one's speed
                // and spin must go first.
                ball.prop.SetDynamic();
                (ball.prop.rb!.Velocity, ball.prop.rb.TurningVelocity) = (default, default);
                ball.prop.WarpTo(ring.PointToWorld(new Vector3(aside, 0.3f, ahead)));
                // Eight seconds to fall, bounce and come to rest.
                test.Run(480, 1 / 60f);
                Assert.True(ball.Transform.Position.Y < ring.Position.Y - 1, $"it lies at {ring.PointToLocal(ball.Transform.Position)} of the ring");
            }
    }

    /// <summary>All drive from the same line to the same gate, and the player may dawdle before it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    public void NobodyFromTheTownDrivesThroughABuoy(float playersSpeed)
    {
        using var test = new TestStage(GameContent.Shared);
        GameWorld.GetOrMake();
        test.Stage.Content.Template("world/regatta").Spawn();
        Regatta regatta = test.Stage.Scenes.FindFirst<Regatta>()!;
        Vector3 start = regatta.gates[0].Transform.Position, line = regatta.line.Position, ahead = Vector3.Normalize(start - line);
        Vector3[] buoys = [.. regatta.gates.SelectMany(static gate => gate.Object.Children).Where(static one => one.Get<CollisionWall>() != null).Select(static one => one.Transform.Position)];
        RoundDriver[] drivers = [.. regatta.town.Select(_ => regatta.driver.Spawn<RoundDriver>()!)];
        // The player is at 0 and driver i at i + 1.
        Vector3[] cars = new Vector3[drivers.Length + 1];

        for (float time = 0; time < 40; time += 0.05f)
        {
            cars[0] = line + ahead * (time * playersSpeed);
            for (int i = 0; i < drivers.Length; i++)
            {
                // Time starts at exactly zero, so each driver is taken once and only shown
                // afterwards. He gets the player and the drivers before him, whose places are
                // already those of this step; the span leaves out himself and those after him,
                // whose places are still old.
                if (time == 0) drivers[i].Take(i, RoundCode.Read(regatta.town[i])!, start, default, cars.AsSpan(0, i + 1), buoys);
                else drivers[i].Show(time, 0.05f, cars.AsSpan(0, i + 1), buoys);
                cars[i + 1] = drivers[i].Transform.Position;
                Assert.All(buoys, buoy => Assert.True((buoy - cars[i + 1]).XZDistance() > 1.2f, $"{i} at {time:0.0} s"));
            }
        }
    }
}

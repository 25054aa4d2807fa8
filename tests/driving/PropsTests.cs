using System.Numerics;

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
        test.Run(120, 1 / 60f);
        Assert.Equal(0, Allocated.By(() => test.Run(120, 1 / 60f)));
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
        Vector3[] cars = new Vector3[drivers.Length + 1];

        for (float time = 0; time < 40; time += 0.05f)
        {
            cars[0] = line + ahead * (time * playersSpeed);
            for (int i = 0; i < drivers.Length; i++)
            {
                if (time == 0) drivers[i].Take(RoundCode.Read(regatta.town[i])!, start, default, cars.AsSpan(0, i + 1), buoys);
                else drivers[i].Show(time, 0.05f, cars.AsSpan(0, i + 1), buoys);
                cars[i + 1] = drivers[i].Transform.Position;
                Assert.All(buoys, buoy => Assert.True((buoy - cars[i + 1]).XZDistance() > 1.2f, $"{i} at {time:0.0} s"));
            }
        }
    }
}

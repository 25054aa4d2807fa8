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
}

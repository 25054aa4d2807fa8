using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What the dot in the middle of the screen means, in the real workshop.</summary>
[Collection(TheWorld.Name)]
public sealed class AimTests : IDisposable
{
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Theory]
    [InlineData("engine stand")]
    [InlineData("engine hoist")]
    public void WhoeverLooksBetweenTheBarsOfAMachineMeansWhatIsBehind(string name)
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        var all = new List<Entity>();
        Stage.Current.Scenes.FindAll(all);
        Entity machine = all.First(entity => entity.entityUID == name);
        var views = new List<MeshView>();
        machine.Object.GetInTree(views);
        (int met, int between) = (0, 0);
        for (int place = 0; place < 12; place++)
        {
            Vector3 eyes = machine.Transform.Position + new Vector3(1.9f * MathF.Cos(place), 1.6f, 1.9f * MathF.Sin(place));
            for (int look = 0; look < 225; look++)
            {
                Vector3 way = Vector3.Normalize(machine.Transform.Position + new Vector3(look % 15 - 7, 2 * (look / 15), look * 4 % 15 - 7) * 0.07f - eyes);
                if (GameWorld.Self.player!.Eyes.WhatIsMeantAt(eyes, way)?.Entity != machine) continue;
                if (views.Exists(view => view.IsOn(eyes, way, out _))) met++;
                else between++;
            }
        }
        Assert.True(met > 50, $"only {met} looks found it");
        Assert.Equal(0, between);
    }

    [Fact]
    public void WhatFellUnderTheCarComesOutOnThePlayersSide()
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            take "battery"
            drop it
            wait 1
            """);
        CarView car = GameWorld.Self.mainCarView!;
        MainCarPart battery = car.Assembler!.GetCurrentPart("battery")!;
        battery.WarpTo(car.Transform.PointToWorld(new Vector3(0.2f, 0.15f, 0.5f)), Quaternion.Identity);
        game.Do("wait 3");
        Vector3 place = car.Transform.PointToLocal(battery.Transform.Position), player = car.Transform.PointToLocal(GameWorld.Self.player!.Transform.Position);
        Assert.True(MathF.Abs(place.X) > car.protectCollider!.Size.X / 2 && place.X * player.X > 0, $"it lies at {place}, and he stands at {player}");
        game.Do("""
            take "battery"
            """);
    }
}

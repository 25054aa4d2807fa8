using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public sealed class LegsTests : IDisposable
{
    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Theory]
    [InlineData(0.8f, 0, true)] // of loose stones, beside every road
    [InlineData(0.8f, 0.3f, true)] // where one piece ends and the next begins
    [InlineData(1.5f, 0, false)]
    public void OutsideOneGetsOverALowWallByWalkingOn(float height, float gap, bool getsOver)
    {
        using var game = new PlayedGame(folder);
        game.Do("""
            cheat "stand at 630 435 200"
            wait 0.5
            """);
        Transform player = GameWorld.Self.player!.Transform;
        (Vector3 start, Vector3 ahead) = (player.Position, player.Forward);
        SceneObject wall = Stage.Current.Scenes.Active.Add("wall");
        wall.Transform.SetPose(start + ahead + Vector3.UnitY * (height / 2), player.Rotation);
        foreach (int side in new[] { -1, 1 }) wall.Add(new BoxCollider { Size = new Vector3(3, height, 0.5f), Center = new Vector3(side * (3 + gap) / 2, 0, 0) });
        game.Do("hold key w for 3");
        Assert.Equal(getsOver, Vector3.Dot(player.Position - start, ahead) > 2);
    }

    /// <summary>It is no higher than such a wall, but behind it there is nowhere to go.</summary>
    [Fact]
    public void NobodyWalksOntoOttolinesCounter()
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        Transform player = GameWorld.Self.player!.Transform, counter = Stage.Current.Scenes.FindFirst<CanisterRefillShop>()!.Transform;
        foreach (float aside in new[] { -1f, 0, 1 })
        {
            Vector3 feet = counter.PointToWorld(new Vector3(aside, 0, 1.5f));
            GameWorld.Self.player.SetPoint(feet, Angles.LookAlong((counter.Position - counter.PointToWorld(Vector3.UnitZ)).XZPlane()));
            game.Do("wait 0.3\nhold key w for 2");
            Assert.InRange(player.Position.Y, feet.Y - 0.3f, feet.Y + 0.3f);
        }
    }

    /// <summary>There he fits in, and no way leads on.</summary>
    [Theory]
    [InlineData(208.91f, 1.62f, 712.02f)] // a lounger and a table at the lido
    [InlineData(1043.7f, 13.8f, 876.7f)] // two walls and a rock below the lighthouse
    public void WhoIsWedgedBetweenThingsGetsOutByWalkingOn(float x, float y, float z)
    {
        using var game = new PlayedGame(folder);
        game.Do("wait 0.5");
        Transform player = GameWorld.Self.player!.Transform;
        Vector3 place = player.Position = new Vector3(x, y, z);
        game.Do("hold key w for 3");
        Assert.InRange((player.Position - place).XZDistance(), 1, 12);
    }
}

using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class WinterTests
{
    [Theory]
    [InlineData(11, 30, false)]
    [InlineData(12, 1, true)]
    [InlineData(1, 15, true)]
    [InlineData(2, 28, true)]
    [InlineData(3, 1, false)]
    public void WinterGoesOnOverNewYear(int month, int day, bool isOn) =>
        Assert.Equal(isOn, Winter.IsOn(new DateTime(2027, month, day), new Vector2(12, 1), new Vector2(2, 28)));

    [Fact]
    public void NoSnowballIsHandedOutTwice()
    {
        using var test = new TestStage(GameContent.Shared);
        SnowballPool pool = test.Stage.Content.Template("workshop/props/snowball_pool").Spawn<SnowballPool>()!;
        Snowball ball = pool.GetSnowball(Vector3.Zero, Quaternion.Identity);
        pool.ReturnSnowball(ball);
        pool.ReturnSnowball(ball);
        var taken = Enumerable.Range(0, 25).Select(_ => pool.GetSnowball(Vector3.Zero, Quaternion.Identity)).ToHashSet();
        Assert.Equal(25, taken.Count);
    }
}

/*
 * Covers the winter season's dates, the pool that lends snowballs, and what a person in the street
 * does when one hits him. The pool and street tests share one opened content, and the thrown balls
 * come from a pool fetched for the stage.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class WinterTests
{
    /// <summary>
    /// The season runs from 12/1 to 2/28 with both ends included. Its first month is the larger
    /// number, so a plain "between" would never hold: January lies after the start only by wrapping
    /// round the year.
    /// </summary>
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
        // If the second return were stored too, two later calls would get the same ball and the
        // set would count fewer than 25.
        pool.ReturnSnowball(ball);
        var taken = Enumerable.Range(0, 25).Select(_ => pool.GetSnowball(Vector3.Zero, Quaternion.Identity)).ToHashSet();
        Assert.Equal(25, taken.Count);
    }

    [Fact]
    public void PeopleInTheStreetTakeOneSnowballWell()
    {
        using var test = new TestStage(GameContent.Shared);
        GameWorld.GetOrMake();
        // Centred half a metre down and one metre thick, so its top lies at y = 0.
        test.Add("floor").Add(new BoxCollider { Size = new Vector3(50, 1, 50), Center = new Vector3(0, -0.5f, 0) });
        SceneObject street = test.Add("street"), corner = street.AddChild("corner");
        corner.Add(new Passerby { person = test.Stage.Content.Template("people/street/docker") });
        street.Add(new StreetLife());
        test.Run(30, 1 / 30f);
        Animator moves = corner.GetInTree<Animator>()!;

        // The first ball makes him flinch; a second one soon after knocks him down. Ten seconds
        // later he is up again.
        Throw();
        Assert.Equal("SnowBallHit", moves.StateOf());
        Throw();
        Assert.StartsWith("Fall", moves.StateOf());
        test.Run(300, 1 / 30f);
        Assert.StartsWith("Idle", moves.StateOf());

        void Throw()
        {
            Snowball ball = SnowballPool.Of(test.Stage, test.Stage.Content.Template("workshop/props/snowball_pool")).GetSnowball(new Vector3(0, 1.5f, 3), Quaternion.Identity);
            ball.TakenBy(null!);
            // The body has to be made dynamic before its velocity is set. From 3 m away at 12 m/s
            // the ball arrives after about a quarter of a second, well within the 20 frames run
            // below.
            ball.prop.SetDynamic();
            ball.prop.rb!.Velocity = new Vector3(0, 1, -12);
            test.Run(20, 1 / 30f);
        }
    }
}

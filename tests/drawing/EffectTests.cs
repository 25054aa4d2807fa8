/*
 * Runs particle effects on a stage frame by frame and judges them by the quads they hand to a
 * QuadList. Look does that step for most tests: it begins the list for a fixed eye, lets the
 * effect show itself and sorts, after which Count and Sorted can be read. Shown wraps it with a
 * list of its own where just the number matters.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class EffectTests
{
    /// <summary>
    /// The eye stands at Z -5 and looks along +Z, so an effect at the origin is five metres in
    /// front of it.
    /// </summary>
    static readonly ViewAxes ahead = new(new Vector3(0, 0, -5), Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);

    [Fact]
    public void ParticlesComeAtTheirRateLiveTheirLifeAndCostNoMemory()
    {
        using var test = new TestStage();
        var smoke = test.Add("smoke").Add(new Particles { Rate = 50, Life = new Vector2(1, 1), Most = 60, Speed = Vector2.Zero, PlaysAtOnce = false });
        var spark = new SceneObject("spark");
        spark.SetParent(smoke.Object);
        var child = spark.Add(new Particles { Burst = 7, Rate = 0, Duration = 0.1f, Life = new Vector2(0.5f, 0.5f), PlaysAtOnce = false });
        Assert.Equal(0, Shown(smoke));

        // Nobody calls Play on the child, yet its burst of 7 must appear: playing the parent plays
        // it too.
        smoke.Play();
        test.Run(30, 1f / 60);
        // Half a second at 50 a second gives about 25. Later, births and deaths balance at 50,
        // since each particle lives for one second; that is below the limit of 60.
        Assert.InRange(Shown(smoke), 23, 26);
        Assert.Equal(7, Shown(child));
        test.Run(60, 1f / 60);
        Assert.InRange(Shown(smoke), 48, 51);
        Assert.False(child.IsPlaying);

        var list = new QuadList();
        // Particles are still being born and dying in this half second, so both are covered by the
        // measurement.
        Assert.Equal(0, Allocated.By(() =>
        {
            test.Run(30, 1f / 60);
            Look(list, smoke);
        }));

        // Stopping ends the births only. After 30 frames the last particles still live, so it
        // counts as playing; after 70 frames their second is over. Clear removes them at once.
        smoke.Stop();
        test.Run(30, 1f / 60);
        Assert.True(smoke.IsPlaying);
        test.Run(40, 1f / 60);
        Assert.False(smoke.IsPlaying);
        smoke.Play();
        test.Run(5, 1f / 60);
        smoke.Clear();
        Assert.Equal(0, Shown(smoke));
    }

    [Fact]
    public void SparksJumpOverTheGround()
    {
        using var test = new TestStage();
        SceneObject floor = test.Add("floor");
        floor.Transform.Position = new Vector3(0, -1, 0);
        floor.Add(new BoxCollider { Size = new Vector3(10, 1, 10) });
        test.Run(1);
        var sparks = test.Add("sparks").Add(new Particles { Burst = 20, Rate = 0, Speed = Vector2.Zero, Gravity = 1, Bounce = 0.5f, Life = new Vector2(3, 3) });
        test.Run(120, 1f / 60);

        var list = new QuadList();
        Look(list, sparks);
        Assert.Equal(20, list.Count);
        // The floor's upper side is at -1 + 0.5 = -0.5. After two of their three seconds the
        // sparks must lie on it or just above.
        foreach (Quad quad in list.Sorted) Assert.InRange((quad.FromLeft.Y + quad.ToRight.Y) / 2, -0.51f, -0.3f);
    }

    [Theory]
    [InlineData("effects/hit")]
    [InlineData("effects/scratch")]
    [InlineData("effects/shower")]
    public void NoSparkOfACarFliesThroughItsCabin(string effect)
    {
        using var test = new TestStage(GameContent.Open());
        var sparks = test.Stage.Content.Template(effect).Spawn<Particles>(test.Add("car"))!;
        sparks.Transform.Position = ahead.Position + new Vector3(0.7f, -0.3f, 1);
        sparks.Emit(10);
        Assert.Equal(0, Shown(sparks));
        sparks.Transform.Position = ahead.Position + new Vector3(0.7f, -0.3f, 2.5f);
        sparks.Emit(10);
        // No frame has run since the first ten were emitted, and still they must not be counted,
        // or this would be 20.
        Assert.Equal(10, Shown(sparks));
    }

    [Fact]
    public void FlamesStayAtThePipeOfAFastCarFromTheFirstOne()
    {
        using var test = new TestStage();
        var flame = test.Add("flame").Add(new Particles { Burst = 5, Rate = 200, Speed = Vector2.Zero, Inherits = 1, PlaysAtOnce = false });
        var list = new QuadList();
        for (int i = 0; i < 10; i++)
        {
            flame.Transform.Position += new Vector3(0, 0, 0.5f);
            // The pipe has already moved for four frames, at 0.5 m a frame or 30 m/s, so the first
            // flames have to take on that speed at birth.
            if (i == 4) flame.Play();
            test.Run(1, 1f / 60);
            Look(list, flame);
            foreach (Quad quad in list.Sorted) Assert.Equal(flame.Transform.Position.Z, (quad.FromLeft.Z + quad.ToRight.Z) / 2, tolerance: 0.01f);
        }
        // Before Play the list is empty and the loop above checks nothing; this makes sure that
        // flames were seen at all.
        Assert.NotEqual(0, list.Count);
    }

    [Fact]
    public void TheFarthestIsDrawnFirstAndMarksLieBelowAll()
    {
        var list = new QuadList();
        list.Begin(ahead, Matrix4x4.Identity, 0);
        foreach ((float z, bool isMark) in ((float, bool)[])[(1, false), (9, false), (2, true), (4, false)])
            list.Add(new Vector3(0, 0, z), isOnGround: isMark).Light.X = z;
        list.Sort();
        Assert.Equal([2, 9, 4, 1], list.Sorted.ToArray().Select(quad => quad.Light.X));
    }

    static int Shown(Effect effect)
    {
        var list = new QuadList();
        Look(list, effect);
        return list.Count;
    }

    static void Look(QuadList list, Effect effect)
    {
        list.Begin(ahead, ViewPoint.Along(ahead.Position, ahead.Right, ahead.Up, ahead.Ahead, ViewPoint.Perspective(60, 1, 0.1f, 100)).ToClip, 0.001f);
        effect.Show(list);
        list.Sort();
    }
}

using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What lies still is passed over, and must notice all the same what happens to it.</summary>
public class RestTests
{
    const int Long = 400; // steps until everything sleeps

    [Theory]
    [InlineData("its floor goes")]
    [InlineData("something hits it")]
    [InlineData("it is pushed")]
    [InlineData("it is set elsewhere")]
    [InlineData("a trigger opens around it")]
    [InlineData("a trigger comes to it")]
    public void ASleeperNotices(string what)
    {
        using var test = new TestStage();
        SceneObject floor = test.AddBlock("floor", new Vector3(0, -0.5f, 0), new Vector3(10, 1, 10));
        SceneObject zone = test.AddBlock("zone", new Vector3(50, 0, 0), new Vector3(3));
        zone.Get<BoxCollider>()!.IsTrigger = true;
        Body box = test.AddBox(new Vector3(0, 0.5f, 0), Vector3.One);
        var ear = box.Object.Add(new Ear());
        test.Run(Long, Yard.Step);
        Assert.False(box.IsAwake);
        Vector3 before = box.Transform.Position;

        if (what == "its floor goes") floor.Destroy();
        if (what == "something hits it") test.AddBox(new Vector3(-2, 0.6f, 0), Vector3.One, 50).Velocity = new Vector3(8, 0, 0);
        if (what == "it is pushed") box.AddForce(new Vector3(40, 0, 0), ForceKind.Impulse);
        if (what == "it is set elsewhere") box.Transform.Position = new Vector3(2, 3, 0);
        if (what == "a trigger opens around it") test.AddBlock("new zone", before, new Vector3(3)).Get<BoxCollider>()!.IsTrigger = true;
        if (what == "a trigger comes to it") zone.Transform.Position = before;
        test.Run(25, Yard.Step);

        Assert.True(ear.Heard || Vector3.Distance(before, box.Transform.Position) > 0.02f);
    }

    [Fact]
    public void ASleeperIsNotDraggedAlongByItsParent()
    {
        using var test = new TestStage();
        test.AddFloor();
        SceneObject tray = test.Add("tray");
        Body box = test.AddBox(new Vector3(0, 0.5f, 0), Vector3.One);
        box.Object.SetParent(tray);
        test.Run(Long, Yard.Step);
        Vector3 before = box.Transform.Position;

        for (int i = 0; i < 5; i++)
        {
            tray.Transform.Position += Vector3.UnitX;
            test.Run(1, Yard.Step);
            Assert.Equal(before.X, box.Transform.Position.X, 0.001f);
        }
    }

    [Fact]
    public void WhatIsPutToSleepAsSoonAsItIsThereSleepsUntilSomebodyWakesIt()
    {
        using var test = new TestStage();
        Body box = test.AddBox(new Vector3(0, 3, 0), Vector3.One);
        box.CenterOfMass = new Vector3(0, 0.1f, 0);
        box.Sleep();
        test.Run(10, Yard.Step);
        Assert.Equal((false, 3), (box.IsAwake, box.Transform.Position.Y));

        box.Wake();
        test.Run(10, Yard.Step);
        Assert.InRange(box.Transform.Position.Y, 0, 2.9f);
    }

    [Fact]
    public void NeighborsPutToSleepAsTheyStartDoNotWakeEachOtherAlsoWhereTheyStartBitByBit()
    {
        using var test = new TestStage();
        test.AddFloor();
        test.Stage.Drawing.IsHidden = true;
        Body[] rails = [.. Enumerable.Range(0, 3).Select(i => test.AddBox(new Vector3(i * 0.99f, 0.5f, 0), Vector3.One))];
        foreach (Body rail in rails) rail.Object.Add(new SlowSleeper());
        test.Run(10, Yard.Step);
        Assert.All(rails, static rail => Assert.Equal((false, 0.5f), (rail.IsAwake, rail.Transform.Position.Y)));
    }

    sealed class SlowSleeper : Component
    {
        protected override void OnStarted()
        {
            Thread.Sleep(12); // longer than a frame has for this
            Object.Get<Body>()!.Sleep();
        }
    }

    sealed class Ear : Component, ITriggerEnter
    {
        public bool Heard;
        public void TriggerEnter(Collider other) => Heard = true;
    }
}

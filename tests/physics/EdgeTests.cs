using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class EdgeTests
{
    [Fact]
    public void WhatThingsBumpIntoIsDrawnWhereItIs()
    {
        using var test = new TestStage();
        SceneObject crate = test.Add("crate");
        crate.Transform.Position = new Vector3(5, 0, 0);
        crate.Add(new BoxCollider { Size = new Vector3(2) });
        Wires wires = test.Add("wires").Add(new Wires());
        test.Run(1);

        test.Stage.Physics.Edges.Draw(wires, Vector3.Zero, 3, _ => Color.White);
        Assert.Equal(0, wires.Count); // too far away
        test.Stage.Physics.Edges.Draw(wires, Vector3.Zero, 5, _ => Color.White);
        Assert.Equal(12, wires.Count);
        Assert.All(wires.Lines, line => Assert.Equal((1, 2), (MathF.Abs(line.From.X - 5), Vector3.Distance(line.From, line.To))));
    }
}

/*
 * Nine cars seek room one after another from the same spot, each among those already placed, and
 * must end more than 1.9 m apart.
 */
using System.Numerics;

namespace Kestrum.Tests;

public class ElbowRoomTests
{
    /// <summary>At the regatta's start everybody begins in the same place.</summary>
    [Fact]
    public void NobodyStandsInAnybody()
    {
        List<Vector3> cars = [Vector3.Zero];
        while (cars.Count < 9) cars.Add(ElbowRoom.Find(Vector3.Zero, Vector3.UnitZ, speed: 9, aside: 0, [.. cars]) * ElbowRoom.RightOf(Vector3.UnitZ));

        Assert.All(cars.Index(), one => Assert.All(cars.Take(one.Index), other => Assert.True(Vector3.Distance(one.Item, other) > 1.9f)));
        // Far ahead of them all, the answer is zero.
        Assert.Equal(0, ElbowRoom.Find(new Vector3(0, 0, 30), Vector3.UnitZ, speed: 9, aside: 3, [.. cars]));
    }
}

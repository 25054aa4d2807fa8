/*
 * Gives race tests a participant and roads without loading any content. The runner holds a
 * position and race data but drives nothing, and the lines come from plain arithmetic, so that
 * expected places and shares can be worked out by hand.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Takes part in a race without a car: tests move him along.</summary>
sealed class Runner(string name) : IRaceCar
{
    public string ID { get; } = name;
    public string racerName { get; set; } = name;
    public Sprite? avatar { get; set; }
    public Vector3 headPoint { get; set; }
    public Vector3 position => headPoint;
    public RacerData RaceData { get; } = new();
    /// <summary>
    /// There is no car behind him: whatever reads this from a runner gets null and fails as soon as
    /// it uses it.
    /// </summary>
    public Quorv_CarController quorv => null!;
    public DragRaceCarController? dragRaceCarController { get; set; }
    public bool HasStopped { get; private set; }

    public void AllowClutch(bool allow) { }
    public void WarpTo(Vector3 pos, Quaternion rotation) => headPoint = pos;
    public void EngineOn() { }
    public void EngineOff() { }
    public void OffOnFinish() => HasStopped = true;
}

static class Lines
{
    /// <summary>Round the origin, beginning in the east.</summary>
    public static RaceSplineData Circle(int points = 50, float radius = 64)
    {
        var line = new RaceSplineData { points = new RaceSplineData.Point[points + 1], totalLength = 2 * MathF.PI * radius };
        for (int i = 0; i <= points; i++) line.points[i] = PointOn(radius, (float)i / points) with { percent = (float)i / points };
        // The last point closes the circle. It is copied because the sine of a full turn is not
        // exactly 0 in floats; its share stays 1.
        line.points[^1].position = line.points[0].position;
        return line;
    }

    public static Vector3 On(float share, float radius = 64) => PointOn(radius, share).position;

    /// <summary>To the north, a point every eight metres.</summary>
    public static RaceSplineData Straight(int points = 51) => new()
    {
        points = [.. Enumerable.Range(0, points).Select(i => new RaceSplineData.Point { position = new Vector3(0, 0, i * 8), forward = Vector3.UnitZ, right = Vector3.UnitX, percent = i / (points - 1f), leftRoom = 6, rightRoom = 6 })],
        totalLength = (points - 1) * 8,
    };

    /// <summary>
    /// Forward is the way round and right points away from the centre: at share 0 and radius 64 the
    /// point is (64, 0, 0), looks along +Z and has +X to its right.
    /// </summary>
    static RaceSplineData.Point PointOn(float radius, float share)
    {
        (float sin, float cos) = MathF.SinCos(share * 2 * MathF.PI);
        return new RaceSplineData.Point { position = new Vector3(cos, 0, sin) * radius, forward = new Vector3(-sin, 0, cos), right = new Vector3(cos, 0, sin), leftRoom = 6, rightRoom = 6 };
    }
}

/*
 * Tries a grid of points over two scenes, in four directions each: the car is parked with its left
 * side close to a wall, the player is put at the driver's door, and he must be able to walk back
 * to the car. FindPlaceAtWall picks the place or rejects the point, and CanWalk does the walking.
 * Car and player are the same throughout, so each try starts from a fresh warp, and failures are
 * gathered to be reported together.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>Parks along every wall and edge of a place.</summary>
[Collection(TheWorld.Name)]
public sealed class GettingOutTests : IDisposable
{
    const float ClimbsOver = 0.9f, HalfStep = 0.1f, Beside = 0.7f, HalfWidth = 0.9f, HalfLength = 2.2f, Apart = 23; // meters

    static readonly HitFilter ground = new(LayerMask.Of(Layer.Ground, Layer.Terrain), WithTriggers: false);
    static readonly HitFilter solid = new(LayerMask.Walkable, WithTriggers: false);

    readonly SaveFolder folder = new(Path.Combine(Path.GetTempPath(), Path.GetRandomFileName()));

    public void Dispose()
    {
        if (Directory.Exists(folder.Path)) Directory.Delete(folder.Path, recursive: true);
    }

    [Theory]
    [InlineData("drive_harbor", 0, 0, 850, 760)]
    [InlineData("desert", 100, 100, 1300, 940)]
    public void WhoeverGetsOutCanWalkToHisCar(string scene, float west, float south, float east, float north)
    {
        using var game = new PlayedGame(folder, scene);
        game.Do("cheat \"finished car Clerk\"\nwait 1");
        PlayerController player = GameWorld.Self.player!;
        CarView car = GameWorld.Self.mainCarView!;
        List<string> lost = [];
        int parked = 0;
        for (float x = west; x < east; x += Apart)
            for (float z = south; z < north; z += Apart)
                foreach (float angle in (ReadOnlySpan<float>)[0, 90, 180, 270])
                {
                    if (FindPlaceAtWall(new Vector3(x, 0, z), Angles.ToRotation(new Vector3(0, angle, 0))) is not { } place) continue;
                    car.WarpNow(place, Angles.ToRotation(new Vector3(0, angle, 0)));
                    Stage.Current.RunFrames(1, 1f / 60);
                    parked++;
                    player.Seat.StandAtDriversDoor(car);
                    // Read before CanWalk moves him, as the message names both this place and the
                    // one where he got stuck.
                    Vector3 stood = player.Transform.Position;
                    if (!CanWalk(player, car)) lost.Add($"from {place:0.0}, facing {angle}, to {stood:0.0}, and no further than {player.Transform.Position:0.0}");
                }
        // The count keeps the test from passing when hardly any place was found.
        Assert.True(parked > 100 && lost.Count == 0, $"{lost.Count} of {parked}:\n" + string.Join('\n', lost));
    }

    /// <summary>With his door a little way from whatever stands there.</summary>
    static Vector3? FindPlaceAtWall(Vector3 near, Quaternion rotation)
    {
        const float Above = 60, Gap = 0.3f, Knee = 0.6f;
        Physics physics = Stage.Current.Physics;
        // A normal of 0.95 upwards allows a floor of about 18 degrees at most.
        if (!physics.Ray(near + new Vector3(0.01f, Above, 0.02f), -Vector3.UnitY, 2 * Above, ground, out Hit floor) || floor.Normal.Y < 0.95f) return null;
        Vector3 left = Vector3.Transform(-Vector3.UnitX, rotation), from = floor.Point + Knee * Vector3.UnitY;
        if (!physics.Ray(from, left, Apart, solid, out Hit wall)) return null;
        // The middle of the car comes 0.9 + 0.3 = 1.2 m from the wall, and the height of the knee
        // is taken off again.
        Vector3 place = wall.Point - (HalfWidth + Gap) * left - Knee * Vector3.UnitY;
        if (!physics.Ray(place + Vector3.UnitY, -Vector3.UnitY, 2, ground, out floor)) return null;
        place = floor.Point;
        return physics.OverlapBox(place + 0.9f * Vector3.UnitY, new Vector3(2 * HalfWidth, 1, 2 * HalfLength), rotation, solid, new Collider[1]) > 0 ? null : place;
    }

    static bool CanWalk(PlayerController player, CarView car)
    {
        player.characterController.GetFree(); // as his legs do by themselves
        player.characterController.Move(ClimbsOver * Vector3.UnitY, 1f / 60);
        // Sixty steps of 0.1 m let him go 6 m at most, so a blocked way ends the loop too.
        for (int step = 0; step < 60 && FromCar() > Beside; step++)
            player.characterController.Move(Vector3.Normalize((car.Transform.Position - player.Transform.Position) with { Y = 0 }) * HalfStep, 1f / 60);
        return FromCar() <= Beside && MathF.Abs(player.Transform.Position.Y - car.Transform.Position.Y) < 1.5f;

        float FromCar()
        {
            // In the car's own space Abs folds all four corners into one. A player at (1.5, 0, 3)
            // is 0.6 m beyond the side and 0.8 m beyond the end, which makes 1 m.
            Vector3 place = Vector3.Abs(car.Transform.PointToLocal(player.Transform.Position));
            return new Vector2(MathF.Max(place.X - HalfWidth, 0), MathF.Max(place.Z - HalfLength, 0)).Length();
        }
    }
}

/*
 * Checks the menu camera that circles a car: how far a drag turns it, and how it keeps inside a
 * room. SetTargetCoordsForced takes effect at once, while a drag needs frames to play out.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class OrbitCameraTests
{
    [Theory]
    [InlineData(10, 0.1f)]
    [InlineData(60, 1f / 60)]
    [InlineData(144, 1f / 144)]
    public void ADragTurnsAsFarAtAnyFrameRate(int frames, float seconds)
    {
        using var test = new TestStage();
        SceneObject car = test.Add("car"), view = test.Add("view");
        MenuCameraController orbit = view.Add(new MenuCameraController { target = car.Transform });
        orbit.SetTargetCoordsForced(new Vector4(0, 20, 5, 0));

        for (int i = 0; i < frames; i++)
        {
            // The whole drag is 960 in one second at any rate: 10 times 96 or 60 times 16.
            orbit.Drag(new Vector2(960f / frames, 0));
            test.Run(1, seconds);
        }
        // Four more seconds let the movement come to rest.
        test.Run(200, 0.02f);

        Vector3 outwards = view.Transform.Position.XZPlaneNormalized();
        // The camera looks back at the car, so its offset is negated to get the yaw: standing at
        // -Z is 0.
        float yaw = MathF.Atan2(-outwards.X, -outwards.Z) * (180 / MathF.PI);
        Assert.Equal(orbit.xSpeed / 2, yaw, 0.1f);
        Assert.True(Vector3.Dot(view.Transform.Forward, car.Transform.Position - view.Transform.Position) > 0);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(40)]
    [InlineData(90)]
    [InlineData(215)]
    public void ItStaysBeforeTheWallsAndSeesMoreInstead(float yaw)
    {
        using var test = new TestStage();
        SceneObject car = test.Add("car"), view = test.Add("view");
        var lens = view.Add(new VirtualCamera { FieldOfView = 50 });
        MenuCameraController orbit = view.Add(new MenuCameraController { target = car.Transform, room = new Vector4(-4, -3, 4, 5) });

        orbit.SetTargetCoordsForced(new Vector4(yaw, 10, 9, 0));

        Vector3 place = view.Transform.Position;
        Assert.InRange(place.X, -4.01f, 4.01f);
        Assert.InRange(place.Z, -3.01f, 5.01f);
        // A distance of 9 doesn't fit into the room, so the lens widens from 50 to make up for it.
        // At 2 it fits, and 50 must return.
        Assert.InRange(lens.FieldOfView, 55, 70);
        Assert.True(Vector3.Dot(view.Transform.Forward, car.Transform.Position - place) > 0);

        orbit.SetTargetCoordsForced(new Vector4(yaw, 10, 2, 0));
        Assert.Equal(50, lens.FieldOfView, 0.1f);
    }
}

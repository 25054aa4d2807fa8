/*
 * Drives a car with scripted pedals and steering and counts the jolts that a Jolts object reports.
 * Hard braking and sliding must give none, a rail fence one or two, a wall three to twelve.
 * Contacts come in through Touch, while DriveUntil asks Feel for bumps and adds them up, so only
 * driving done through DriveUntil is counted.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class JoltsTests
{
    [Fact]
    public void ACakeMindsWallsAndFencesButNoPedals()
    {
        using TestDrive drive = new();
        var jolts = new Jolts();
        int bumps = 0;
        void Touch(Quorv_CarController car, Contact contact) => jolts.Touch(contact);
        Quorv_Events.OnQuorvCollision += Touch;
        try
        {
            (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
            DriveUntil(() => drive.Car.speed > 45);
            (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
            DriveUntil(() => drive.Car.speed < 2);
            foreach (float steer in (float[])[1, -1])
            {
                (drive.Driver.throttleInput, drive.Driver.brakeInput, drive.Driver.steerInput, drive.Driver.handbrakeInput) = (1, 0, steer, 1);
                // This condition is never met, so the drive lasts its full 1.5 seconds.
                DriveUntil(() => false, longest: 1.5f);
                drive.Driver.handbrakeInput = 0;
                DriveUntil(() => false, longest: 2);
                (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
                DriveUntil(() => drive.Car.speed < 2);
            }
            Assert.Equal(0, bumps);

            drive.Driver.steerInput = 0;
            SceneObject fence = drive.Stage.Content.Template("world/things/rail_fence").Spawn();
            fence.Transform.SetPose(drive.Car.Transform.PointToWorld(new Vector3(0, 0, 25)) with { Y = 0.5f }, drive.Car.Transform.Rotation * Angles.ToRotation(new Vector3(0, 90, 0)));
            (drive.Driver.throttleInput, drive.Driver.brakeInput) = (1, 0);
            // Ends once the fence lies more than 4 units behind the car, or after 6 seconds.
            DriveUntil(() => drive.Car.Transform.PointToLocal(fence.Transform.Position).Z < -4, longest: 6);
            Assert.InRange(bumps, 1, 2);

            bumps = 0;
            SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
            wall.Transform.SetPose(drive.Car.Transform.PointToWorld(new Vector3(0, 0, 40)), drive.Car.Transform.Rotation);
            wall.Add(new BoxCollider { Size = new Vector3(20, 4, 1) });
            DriveUntil(() => bumps > 0);
            DriveUntil(() => false, longest: 0.3f);
            Assert.InRange(bumps, 3, 12);
        }
        finally
        {
            // The event is static, so a handler left on it would still be called in later tests.
            Quorv_Events.OnQuorvCollision -= Touch;
        }

        void DriveUntil(Func<bool> isDone, float longest = 20) => drive.RunUntil(() =>
        {
            // Feel gets a point 0.4 up and 1.7 behind the car's origin, and its result goes into
            // the sum before the caller's own condition is asked.
            bumps += jolts.Feel(drive.Car.RB, drive.Car.Transform.PointToWorld(new Vector3(0, 0.4f, -1.7f)), new CarefulDriveUI().minimalVelocityForHit, Yard.Step);
            return isDone();
        }, longest);
    }
}

/*
 * Rolls a car at 22 m/s over a low tilted box 40 metres ahead and checks that it neither lifts far
 * nor points its nose up.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class BankTests
{
    [Fact]
    public void ABankBesideTheRoadDoesNotThrowTheCarUpOnItsTail()
    {
        using var drive = new TestDrive();
        SceneObject bank = drive.Stage.Scenes.Active.Add("bank");
        bank.Transform.SetPose(new Vector3(0, -0.05f, 40), Quaternion.CreateFromAxisAngle(Vector3.UnitX, -0.35f));
        bank.Add(new BoxCollider { Size = new Vector3(20, 0.9f, 1.6f) });
        drive.Run(2);
        drive.Driver.handbrakeInput = 0;
        drive.Car.RB.Velocity = new Vector3(0, 0, 22);
        // Wheel speed must match road speed, or the tyres would brake the car at first: 22 m/s
        // over the radius gives radians per second, times 9.55 (60 / 2π) gives rpm.
        foreach (Quorv_WheelCollider wheel in drive.Car.AllWheelColliders) wheel.WheelCollider.SetRpm(22 / wheel.WheelCollider.Radius * 9.55f);

        float height = 0, nose = 0, start = drive.Car.Transform.Position.Y;
        // The condition stays false, so the peaks cover all four seconds.
        drive.RunUntil(() =>
        {
            height = MathF.Max(height, drive.Car.Transform.Position.Y - start);
            nose = MathF.Max(nose, drive.Car.Transform.Forward.Y);
            return false;
        }, longest: 4);
        Assert.True(height < 0.5f && nose < 0.1f, $"{height} m high, nose {MathF.Asin(nose) * 57.3f} degrees up");
    }
}

using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class DrivingTests
{
    [Fact]
    public void AParkedCarStaysOnASteepSlopeForAMinute()
    {
        using var drive = new TestDrive(slope: 20);
        drive.Car.StopInputsAndDisable();
        drive.Car.KillEngine();
        drive.Run(3);

        Vector3 parked = drive.Car.Transform.Position;
        for (int i = 0; i < 60; i++)
        {
            drive.Car.RB.Wake(); // asleep it would be no feat
            drive.Run(1);
        }

        Assert.InRange(Vector3.Distance(parked, drive.Car.Transform.Position), 0, 0.001f);
    }

    [Theory]
    [InlineData(ECarID.Clerk)]
    [InlineData(ECarID.Shrike)]
    public void OnAHillACarWaitsForItsDriverAndThenClimbsIt(ECarID id)
    {
        using TestDrive drive = new TestDrive(slope: 20).As(id);
        drive.Run(1);
        drive.Driver.handbrakeInput = 0;
        Vector3 start = drive.Car.Transform.Position;
        drive.Run(5);
        Assert.InRange(Vector3.Distance(start, drive.Car.Transform.Position), 0, 0.02f);

        drive.Driver.throttleInput = 1;
        float lowest = 0;
        drive.RunUntil(() => (lowest = MathF.Min(lowest, drive.Car.speed)) < -2 || drive.Car.speed > 15, longest: 6);
        Assert.InRange(drive.Car.speed, 15, 20);
    }

    [Fact]
    public void ASaloonTakesItsTimeToHundredAndStopsWithinFortyFiveMeters()
    {
        using var drive = new TestDrive();
        drive.Run(2);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        Assert.InRange(drive.RunUntil(() => drive.Car.speed >= 100, longest: 30), 13, 16);

        Vector3 start = drive.Car.Transform.Position;
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed < 1, longest: 10);
        Assert.InRange(Vector3.Distance(start, drive.Car.Transform.Position), 38, 46);
    }

    [Fact]
    public void GasAndBrakeTogetherSpinTheRearWheelsOnTheSpot()
    {
        using var drive = new TestDrive();
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1, 1);
        drive.Run(3);
        Assert.InRange(drive.Car.RearAxle!.leftWheelCollider!.WheelCollider.Rpm, 200, 2000);
        Assert.InRange(drive.Car.speed, -2, 2);
    }

    [Theory]
    [InlineData("asphalt")]
    [InlineData("snow")]
    public void GasInABendThrowsOutTheTailAndLettingGoCatchesIt(string ground)
    {
        using TestDrive drive = new TestDrive(ground: ground).As(ECarID.Shrike);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= 35, longest: 20);
        drive.Driver.steerInput = 1;
        drive.Run(2);
        Assert.InRange(SlideOf(drive.Car), 7, 45);

        (drive.Driver.throttleInput, drive.Driver.steerInput) = (0, 0);
        drive.Run(2);
        Assert.InRange(SlideOf(drive.Car), 0, 5);
    }

    [Theory]
    [InlineData(Gear.P, 0, 0)]
    [InlineData(Gear.R, -60, -5)]
    [InlineData(Gear.N, 0, 0)]
    [InlineData(Gear.D, 10, 60)]
    [InlineData(Gear.M, 10, 60)]
    public void TheLeverDecidesWhatTheGasDoes(Gear gear, float slowest, float fastest)
    {
        using var drive = new TestDrive();
        drive.Run(1);
        GearSelector.Give(drive.Car);
        drive.Car.Gearbox!.Selector!.SetGear(gear);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(4);
        Assert.InRange(MathF.Round(drive.Car.speed), slowest, fastest);
    }

    [Fact]
    public void AGamepadDrivesTheCar()
    {
        using var drive = new TestDrive();
        drive.Car.Inputs!.DisableOverrideInputs();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        Input pad = drive.Stage.Input;
        drive.Run(1);

        pad.ReportSticks(new Vector2(0.1f, 0), default, 0.03f, 0.04f); // at rest, as worn ones are
        drive.Run(1);
        Assert.Equal((0, 0), (drive.Car.throttleInput_P, drive.Car.steerInput_P));

        pad.ReportSticks(new Vector2(0.6f, 0), default, 0, 1);
        drive.Run(3);
        Assert.InRange(drive.Car.speed, 15, 50);
        Assert.True(drive.Car.Transform.Forward.X > 0.1f, "it must have turned right");

        pad.ReportSticks(default, default, 0.5f, 0);
        Assert.InRange(drive.RunUntil(() => drive.Car.speed < 1, longest: 6), 1, 5);
        drive.Run(2);
        Assert.InRange(drive.Car.speed, -0.5f, 0.5f); // half a brake is no wish for reverse
    }

    [Fact]
    public void SameInputsLeadToTheSamePlace() => Assert.Equal(Slide(), Slide());

    [Fact]
    public void DrivingLeavesNoGarbage()
    {
        using var drive = new TestDrive();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput, drive.Driver.steerInput) = (0, 0.7f, 0.1f);
        drive.Run(12); // all lists have grown, all gears were in
        Assert.Equal(0, Allocated.By(() => drive.Run(4)));
    }

    /// <summary>In degrees beside the nose.</summary>
    static float SlideOf(Quorv_CarController car)
    {
        Vector3 way = car.Transform.DirectionToLocal(car.RB.Velocity);
        return MathF.Abs(MathF.Atan2(way.X, way.Z)) * (180 / MathF.PI);
    }

    static (Vector3 Place, Quaternion Rotation) Slide()
    {
        using var drive = new TestDrive();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(6);
        (drive.Driver.handbrakeInput, drive.Driver.steerInput) = (1, 0.8f);
        drive.Run(3);
        return (drive.Car.Transform.Position, drive.Car.Transform.Rotation);
    }
}

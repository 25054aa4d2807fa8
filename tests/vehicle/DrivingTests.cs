using System.Numerics;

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
}

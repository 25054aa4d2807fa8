/*
 * Records three seconds of a fast bend, steers the car elsewhere, replays the recording and checks
 * that the car ends within half a metre of the recorded end.
 */
using System.Numerics;

namespace Kestrum.Tests;

public class RecorderTests
{
    [Fact]
    public void AReplayTakesTheSameWayEvenFromFullSpeed()
    {
        using var drive = new TestDrive();
        Quorv_Recorder recorder = drive.Car.OtherAddonsManager!.Recorder!;
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(6);
        // The recording lies between the two calls of Record.
        recorder.Record();
        drive.Driver.steerInput = 0.4f;
        drive.Run(3);
        Vector3 end = drive.Car.Transform.Position;
        recorder.Record();

        drive.Driver.steerInput = -0.8f;
        drive.Run(2);
        recorder.Play();
        drive.Run(3);

        Assert.InRange(Vector3.Distance(end, drive.Car.Transform.Position), 0, 0.5f);
        // Slightly more than the recorded 3 s must pass before the mode is Neutral again.
        drive.Run(0.1f);
        Assert.Equal(Quorv_Recorder.Mode.Neutral, recorder.mode);
        Assert.False(drive.Car.Gearbox!.overrideGear);
    }
}

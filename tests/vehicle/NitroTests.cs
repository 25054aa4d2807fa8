namespace Kestrum.Tests;

public class NitroTests
{
    [Fact]
    public void ChargesBurnOneAfterTheOtherAndTheCarRemembersWhatIsLeft()
    {
        using var drive = new TestDrive();
        Quorv_Nos bottle = drive.Car.OtherAddonsManager!.Nos!;
        var data = new CarData { nitroAmount = 1, nitroCharges = 3 };
        (bottle.Data, bottle.durationTime) = (data, 1);
        bottle.ReadFromData();
        drive.Run(0.5f);

        drive.Driver.nosInput = 1;
        drive.Run(1.5f);
        Assert.True(drive.Car.nosInUse);
        Assert.Equal((2, 0.5f), (data.nitroCharges, MathF.Round(data.nitroAmount, 1)));

        drive.Driver.nosInput = 0;
        drive.Run(1);
        Assert.False(drive.Car.nosInUse);
        Assert.Equal((2, 0.5f), (data.nitroCharges, MathF.Round(data.nitroAmount, 1)));

        drive.Driver.nosInput = 1;
        drive.Run(2);
        Assert.False(drive.Car.nosInUse);
        Assert.Equal((0, 0f), (data.nitroCharges, data.nitroAmount));
    }
}

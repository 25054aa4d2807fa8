/*
 * Checks the nitro bottle of a car: when it burns, how its charges are used up and written back to
 * CarData, how a tap on the key is stretched, and how the bottle of a computer car fills up. The
 * tests set the bottle's fields by hand, give input through drive.Driver or the keyboard, run the
 * simulation and then read nosInUse and the amounts.
 */
using Kestrum.Platform;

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
        // With a durationTime of 1 a full charge burns for one second, so seconds and amounts can
        // be compared directly below.
        bottle.ReadFromData();
        drive.Run(0.5f);

        drive.Driver.nosInput = 1;
        drive.Run(1.5f);
        Assert.True(drive.Car.nosInUse);
        // The charge in use is counted too: 1.5 s burn one whole charge and half of the next, so 3
        // charges become 2 with 0.5 left in the current one.
        Assert.Equal((2, 0.5f), (data.nitroCharges, MathF.Round(data.nitroAmount, 1)));

        drive.Driver.nosInput = 0;
        drive.Run(1);
        Assert.False(drive.Car.nosInUse);
        Assert.Equal((2, 0.5f), (data.nitroCharges, MathF.Round(data.nitroAmount, 1)));

        drive.Driver.nosInput = 1;
        drive.Run(2);
        Assert.False(drive.Car.nosInUse);
        // What was left lasts 1.5 s, so 2 s with the key down empty the bottle to exactly 0.
        Assert.Equal((0, 0f), (data.nitroCharges, data.nitroAmount));
    }

    /// <summary>Before the start the clutch is held down, and a finger may already be on the key.</summary>
    [Fact]
    public void NoneIsBurntByACarThatStands()
    {
        using var drive = new TestDrive();
        Quorv_Nos bottle = drive.Car.OtherAddonsManager!.Nos!;
        (bottle.isInstalled, bottle.amount, bottle.nitroCharges) = (true, 1, 1);
        (drive.Driver.handbrakeInput, drive.Driver.nosInput) = (0, 1);
        drive.Car.Clutch!.Enabled = false;
        drive.Run(1);
        Assert.Equal(1, bottle.amount);

        drive.Car.Clutch.Enabled = true;
        drive.Run(2);
        // No throttle is set in this test: the nitro key, held since the beginning, has to move
        // the car once the clutch works.
        Assert.InRange(drive.Car.speed, 15, 80);
    }

    /// <summary>
    /// Either condition alone must prevent burning: the second row is fitted but empty, the third
    /// is full but not fitted.
    /// </summary>
    [Theory]
    [InlineData(true, 0.1f, 1, true)]
    [InlineData(true, 0, 0, false)]
    [InlineData(false, 1, 3, false)] // a bottle that lies on the floor
    public void ItBurnsWhenABottleIsFittedAndHoldsSomething(bool isInstalled, float amount, int charges, bool burns)
    {
        using var drive = new TestDrive();
        Quorv_Nos bottle = drive.Car.OtherAddonsManager!.Nos!;
        (bottle.isInstalled, bottle.amount, bottle.nitroCharges) = (isInstalled, amount, charges);
        drive.Car.SetEngine(true);
        drive.Driver.nosInput = 1;
        drive.Run(0.1f);

        Assert.Equal(burns, drive.Car.nosInUse);
    }

    /// <summary>Before anybody could feel it, the key would be up again.</summary>
    [Fact]
    public void ATapIsAShortBurst()
    {
        using var drive = new TestDrive();
        drive.Car.Inputs!.DisableOverrideInputs();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car, isControllable: true, engineState: true);
        Quorv_Nos bottle = drive.Car.OtherAddonsManager!.Nos!;
        (bottle.isInstalled, bottle.amount, bottle.nitroCharges) = (true, 1, 1);
        drive.Stage.Input.Hold(Key.N, true);
        drive.Run(0.06f);
        drive.Stage.Input.Hold(Key.N, false);
        // The key was down for 0.06 s. It must still burn at about 0.36 s and be over at about
        // 0.86 s.
        drive.Run(0.3f);
        Assert.True(drive.Car.nosInUse);
        drive.Run(0.5f);
        Assert.False(drive.Car.nosInUse);
    }

    [Fact]
    public void ComputerCarsFillUpByThemselvesAndWaitUntilItIsWorthIt()
    {
        using var drive = new TestDrive();
        Quorv_Nos bottle = drive.Car.OtherAddonsManager!.Nos!;
        (bottle.isInstalled, bottle.amount, bottle.nitroCharges) = (false, 0, 0);
        // Nothing else here fits or fills the bottle, so InitAI has to make it usable.
        bottle.InitAI(drive.Car, active: true);
        drive.Car.SetEngine(true);
        drive.Driver.nosInput = 1;

        // RunUntil returns the seconds that passed. The key is down all the time, yet burning
        // waits until the amount has grown from 0 to MinAmountToStart.
        Assert.Equal(Quorv_Nos.MinAmountToStart / bottle.regenerateRate, drive.RunUntil(() => drive.Car.nosInUse, 5), 0.05f);
        Assert.Equal(Quorv_Nos.MinAmountToStart * bottle.durationTime, drive.RunUntil(() => !drive.Car.nosInUse, 5), 0.05f);
        drive.Run(0.6f);
        Assert.True(drive.Car.nosInUse);
    }
}

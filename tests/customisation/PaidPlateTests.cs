/*
 * Checks that a number plate outlives the press that made it, and that one new plate serves both
 * ends of a car. The first test writes a job into the game data, lets a press take it to one of
 * five stages, destroys that press, swaps the data for a copy and asks a second press for the
 * plate. The second test fits a plate, takes both ends off and fits it again.
 */
namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class PaidPlateTests
{
    /// <summary>Whenever the player quits, what he paid for is there the next day.</summary>
    [Theory]
    [InlineData("written")]
    [InlineData("pressed")]
    [InlineData("done")]
    [InlineData("carried")]
    [InlineData("mounted")]
    public void APaidPlateSurvivesTheNight(string quitsWhileItIs)
    {
        using var car = new CarInPieces(ECarID.Pip);
        NumberPlateInProgress job = car.World.Data.gpd.numberPlateInProgress;
        var plate = new CarNumberPlateData { type = ENumberPlateType.EU, chosenCharacters = [.. "PELL-05".Select(sign => new CharData(true, sign))] };

        (job.data, job.timeLeft, job.isInProgress) = (plate, 10, quitsWhileItIs != "written");
        NumberPlateMaker press = Press();
        // The job has 10 left, so a run of 11 finishes it; "written" and "pressed" skip this and
        // quit before the plate is done.
        if (quitsWhileItIs is not ("written" or "pressed")) car.Run(11);
        if (quitsWhileItIs is "carried" or "mounted") press.currentPlate!.UnInstall();
        if (quitsWhileItIs is "mounted") press.currentPlate!.Install(car.View.Accessories.frontNumberPlateSocket!, isRear: false);

        press.Object.DestroyNow();
        car.World.Data.gpd = RecordText.Copy(car.World.Data.gpd);
        NumberPlateMaker morning = Press();

        string? text = morning.currentPlate?.data is { } found ? string.Concat(found.chosenCharacters.Select(sign => sign.character)) : null;
        // A mounted plate hangs on the car, so the second press must be empty. In the four other
        // cases it must hold the plate, even for "written", where isInProgress was still false.
        Assert.Equal(quitsWhileItIs == "mounted" ? null : "PELL-05", text);
        Assert.Equal(quitsWhileItIs == "pressed", car.World.Data.gpd.numberPlateInProgress.isInProgress);
    }

    [Fact]
    public void ANewPlateHangsAtBothEndsAndNeverBecomesThree()
    {
        using var car = new CarInPieces(ECarID.Pip);
        AccessorySockets ends = car.View.Accessories;
        NumberPlateView plate = Plates.SpawnNumberPlate(ENumberPlateType.EU, default, default)!;
        plate.Init(new CarNumberPlateData { type = ENumberPlateType.EU, chosenCharacters = [.. "PELL-05".Select(sign => new CharData(true, sign))] });
        var player = new PlayerState { entLookAt = ends.frontNumberPlateSocket };

        Assert.True(plate.Fit(car.View, player));
        Assert.Equal(plate.data!.chosenCharacters, ends.rearNumberPlateSocket!.numberPlate!.data!.chosenCharacters);
        Assert.Equal((true, true), (car.View.carData!.numberPlate.isInstalled, car.View.carData.numberPlateRear.isInstalled));

        // Both ends come off before the second Fit, so a rear plate found afterwards could only be
        // a newly made one.
        ends.rearNumberPlateSocket.numberPlate.UnInstall();
        plate.UnInstall();
        Assert.True(plate.Fit(car.View, player));
        Assert.Null(ends.rearNumberPlateSocket.numberPlate);
    }

    static NumberPlateMaker Press()
    {
        NumberPlateMaker press = GameContent.Shared.Template("workshop/props/plate_press").Spawn<NumberPlateMaker>()!;
        press.Init();
        return press;
    }
}

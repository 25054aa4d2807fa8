/*
 * Measures how wheel position and camber change a car's lean in a bend and its braking distance,
 * and whether upgrades outlive the car they were bought for. The first test alters the wheels,
 * then speeds up, steers, speeds up again and brakes. The second builds a new car for each of two
 * days and shares only the saves between them.
 */
using System.Numerics;

namespace Kestrum.Tests;

/// <summary>How a car stands on its wheels is felt, and so is what it was improved with.</summary>
public class StanceOnTheRoadTests
{
    [Theory]
    [InlineData(0.06f, 0.05f, 0, 3.2f, 4.2f, 44)] // low and wide: it leans less
    [InlineData(-0.06f, 0, 0, 5.1f, 6.5f, 46)]    // high: more
    [InlineData(0, 0, 20, 3, 4.5f, 90)]           // only the edges of its tires touch the road
    public void ACarLeansAndBrakesByHowItStands(float lower, float wider, float camber, float leastLean, float mostLean, float brakesWithin)
    {
        using var drive = new TestDrive().As(ECarID.Clerk);
        Quorv_CarController car = drive.Car;
        foreach (Quorv_WheelCollider wheel in car.AllWheelColliders)
        {
            // The sign of X pushes left and right wheels apart alike. Moving the wheels up by
            // lower lets the body sit that much nearer the road.
            wheel.Transform.LocalPosition += new Vector3(MathF.Sign(wheel.Transform.LocalPosition.X) * wider, lower, 0);
            wheel.camber = camber;
        }
        Accelerate();
        (drive.Driver.throttleInput, drive.Driver.steerInput) = (0.35f, 0.5f);
        float lean = 0;
        for (int i = 0; i < 30; i++)
        {
            drive.Run(0.1f);
            // The sideways axis has a Y of 0 when the car is level, so its arcsine is the lean;
            // the largest of 30 samples counts.
            lean = MathF.Max(lean, MathF.Abs(MathF.Asin(car.Transform.Right.Y)) * 180 / MathF.PI);
        }
        drive.Driver.steerInput = 0;
        // The bend costs speed, so the car is brought back to 100 first and the distances can be
        // compared.
        Accelerate();
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
        Vector3 from = car.Transform.Position;
        drive.RunUntil(() => car.speed < 1, 20);

        Assert.InRange(lean, leastLean, mostLean);
        // A limit of 44 allows 14 to 44 m, so stopping too soon fails as well.
        Assert.InRange(Vector3.Distance(from, car.Transform.Position), brakesWithin - 30, brakesWithin);

        void Accelerate()
        {
            (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
            drive.RunUntil(() => car.speed >= 100, 40);
        }
    }

    [Fact]
    public void AnImprovedCarStaysImproved()
    {
        var saves = new DrivingSaves();
        for (int day = 0; day < 2; day++)
        {
            using var drive = new TestDrive();
            saves.Apply();
            var improved = new Quorv_CustomizationApplier { saveFileName = "a car", maxEngine = 334 };
            drive.Car.Object.Add(improved);
            drive.Run(0.1f);
            // Seven upgrades are asked for and the level must end at 5. On the second day none is
            // bought, so the same values can only come from the saves.
            if (day == 0)
                for (int i = 0; i < 7; i++) improved.Upgrade(UpgradeClass.Speed);
            Assert.Equal((5, 334, 2350), (improved.loadout.engineLevel, drive.Car.Engine!.maximumTorqueAsNM, drive.Car.FrontAxle!.maxBrakeTorque));
        }
        Assert.Equal(5, RecordText.Copy(saves).loadouts["a car"].engineLevel);
    }
}

/*
 * Drives simulated cars and checks that speeds, distances, gears and slides stay within the ranges
 * that make them feel right. TestDrive builds the stage with a chosen slope and ground; its Driver
 * holds inputs that stay as they are until a test changes them. Run advances the simulation by
 * seconds, and RunUntil stops at a condition or a time limit and returns the time it took. Car
 * speeds are in km/h but body velocities in m/s, hence the many factors of 3.6. Tests of keyboard
 * and gamepad switch the driver's override off and register the car as the player's instead.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class DrivingTests
{
    /// <summary>As before the lights go out, with whatever the car did until then.</summary>
    [Fact]
    public void NothingPushesACarWhoseClutchIsHeldDown()
    {
        using var drive = new TestDrive();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(4);
        float speed = drive.Car.speed;
        // The throttle stays fully open, so any push that still got through would raise the speed.
        // The car may lose up to half of it in two seconds, but it must not gain.
        drive.Car.Clutch!.Enabled = false;
        drive.Run(2);
        Assert.InRange(drive.Car.speed, speed / 2, speed);
    }

    [Fact]
    public void AParkedCarStaysOnASteepSlopeForAMinute()
    {
        using var drive = new TestDrive(slope: 20);
        // Inputs and engine are both off, so the car has to hold by itself. The three seconds that
        // follow let it settle before its place is noted.
        drive.Car.StopInputsAndDisable();
        drive.Car.KillEngine();
        drive.Run(3);

        Vector3 parked = drive.Car.Transform.Position;
        for (int i = 0; i < 60; i++)
        {
            drive.Car.RB.Wake(); // asleep it would be no feat
            drive.Run(1);
        }

        // A creep too slow to see would add up over the minute, which is why as little as 0.001 is
        // allowed in total.
        Assert.InRange(Vector3.Distance(parked, drive.Car.Transform.Position), 0, 0.001f);
    }

    [Theory]
    [InlineData(ECarID.Clerk)]
    [InlineData(ECarID.Shrike)]
    public void OnAHillACarWaitsForItsDriverAndThenClimbsIt(ECarID id)
    {
        using TestDrive drive = new TestDrive(slope: 20).As(id);
        drive.Run(1);
        // Until here the handbrake held the car. For the next five seconds no pedal is pressed,
        // and it may still not roll by more than 0.02.
        drive.Driver.handbrakeInput = 0;
        Vector3 start = drive.Car.Transform.Position;
        drive.Run(5);
        Assert.InRange(Vector3.Distance(start, drive.Car.Transform.Position), 0, 0.02f);

        drive.Driver.throttleInput = 1;
        // A tenth of a second passes before the brake lights are watched, so whatever held the car
        // has time to let go.
        drive.Run(0.1f);
        (float lowest, bool glows) = (0, false);
        // Stops at whichever comes first: brake lights, rolling back faster than 2 km/h, or more
        // than 15 km/h forwards. The first two endings are failures, caught by the two checks
        // below.
        drive.RunUntil(() => (glows |= drive.Car.LightsFlags.brakeLights) || (lowest = MathF.Min(lowest, drive.Car.speed)) < -2 || drive.Car.speed > 15, longest: 6);
        Assert.False(glows);
        Assert.InRange(drive.Car.speed, 15, 20);
    }

    /// <summary>Nor does one see the steering wheel turn.</summary>
    [Theory]
    [InlineData("clay", 6, 30)]
    [InlineData("grass", 10, 50)]
    [InlineData("dirt", 10, 80)]
    public void AlongABankACarGoesStraightWhileNobodySteers(string ground, float slope, float kmh)
    {
        using var drive = new TestDrive(slope: slope, ground: ground);
        drive.Car.Inputs!.OverrideInputs(drive.Driver, byFeel: true);
        // Turned by 90 degrees, the car has the slope at its side and not ahead. It is lifted by
        // 0.1 so that the turned wheels do not start inside the ground, and gets a second to
        // settle.
        drive.Car.RB.Warp(drive.Car.Transform.Position + 0.1f * Vector3.UnitY, drive.Car.Transform.Rotation * Angles.ToRotation(new Vector3(0, 90, 0)));
        drive.Run(1);
        drive.Driver.handbrakeInput = 0;
        drive.Driver.throttleInput = 0.5f;
        drive.Car.RB.Velocity = drive.Car.Transform.Forward * (kmh / 3.6f);
        (Vector3 start, Vector3 way, float steered) = (drive.Car.Transform.Position, drive.Car.Transform.Forward, 0);
        // Records the largest steering angle on the way and stops early once it exceeds 1, as the
        // test has failed by then.
        drive.RunUntil(() => (steered = MathF.Max(steered, MathF.Abs(drive.Car.steerAngle))) > 1, longest: 4);
        Assert.InRange(steered, 0, 0.1f);
        // A value of 0.9995 allows the nose to turn by about 1.8 degrees in four seconds. The
        // upper limit lies above 1 because rounding can lift the product of two unit vectors
        // slightly over it.
        Assert.InRange(Vector3.Dot(drive.Car.Transform.Forward, way), 0.9995f, 1.001f);
        // Projects the way covered onto the direction across the starting course, so sideways
        // drift counts and distance travelled does not.
        Assert.InRange(MathF.Abs(Vector3.Dot(drive.Car.Transform.Position - start, Vector3.Cross(Vector3.UnitY, way))), 0, 0.5f);
    }

    [Theory]
    [InlineData("grass", 12)]
    [InlineData("sand", 16)]
    public void ALooseBankIsClimbedAtAFairPaceAndNobodyRollsBackDownIt(string ground, float slope)
    {
        using TestDrive drive = new TestDrive(slope: slope, ground: ground).As(ECarID.Clerk);
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(4);
        Assert.InRange(drive.Car.speed, 18, 32);

        drive.Driver.throttleInput = 0;
        // Sets the car rolling backwards at 6 km/h with no pedal pressed. It has to come to a
        // stand within three seconds rather than gather speed.
        drive.Car.RB.Velocity = drive.Car.Transform.Forward * (-6 / 3.6f);
        drive.Run(3);
        Assert.InRange(drive.Car.speed, -0.1f, 0.1f);
    }

    [Theory]
    [InlineData(ECarID.Clerk, 0, 0.3f, 1)]
    [InlineData(ECarID.Magpie, 0, 0.3f, 1)]
    [InlineData(ECarID.Clerk, 12, 3, 2)] // the second gear is too weak for it, which the automatic tries once
    public void OnGrassFullGasNeitherSpinsTheWheelsNorMakesTheAutomaticShiftToAndFro(ECarID id, float slope, float longestSpin, int mostShifts)
    {
        using TestDrive drive = new TestDrive(slope: slope, ground: "grass").As(id);
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        (float spinning, int shifts, int gear) = (0, 0, 0);
        // Samples 20 times a second: 25 seconds on a slope, where the automatic might hunt between
        // gears, and 8 on the level.
        for (float second = 0; second < (slope > 0 ? 25 : 8); second += 0.05f)
        {
            drive.Run(0.05f);
            // The wheels count as spinning when they turn a good deal faster than the car moves:
            // at 20 km/h, above 31. The fixed 5 keeps small differences near standstill from
            // counting.
            if (drive.Car.wheelRPM2Speed > drive.Car.speed * 1.3f + 5) spinning += 0.05f;
            // Counts changes between samples in either direction, so shifting up and back again
            // makes two.
            if (drive.Car.Gearbox!.currentGear != gear) (gear, shifts) = (drive.Car.Gearbox.currentGear, shifts + 1);
        }
        Assert.InRange(spinning, 0, longestSpin);
        Assert.InRange(shifts, 0, mostShifts);
    }

    /// <summary>As it happens to whoever slides into a wall on the handbrake.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void WhoLosesARearWheelThatStoodStillDrivesOnWithTheOther(int wheel)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        // The handbrake is still on during this second, so the rear wheel is standing still when
        // it is detached. The lost wheel must not go on holding the axle once the handbrake is
        // released.
        drive.Run(1);
        drive.Car.AllWheelColliders[wheel].Detach();

        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(6);
        Assert.InRange(drive.Car.speed, 15, 60);
    }

    /// <summary>Without fuel, oil or water: one press of the handbrake, and he would never get home.</summary>
    [Theory]
    [InlineData(ECarID.Clerk, 0.04f)]
    [InlineData(ECarID.Turnip, 0.1f)]
    public void WhoStopsOnAHillWithAnExhaustedEngineStillGetsAway(ECarID id, float power)
    {
        using TestDrive drive = new TestDrive(slope: 10, ground: "sand").As(id);
        // Leaves the engine a small share of its torque, 0.04 or 0.1. On a sandy slope the car
        // must neither stay stuck nor drive as if nothing were wrong.
        drive.Car.Engine!.SetTorqueLimiter(power);
        drive.Run(1);

        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(6);
        Assert.InRange(drive.Car.speed, 6, 20);
    }

    [Fact]
    public void ASaloonTakesItsTimeToHundredAndStopsWithinFortyFiveMeters()
    {
        using var drive = new TestDrive();
        drive.Run(2);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        // The range applies to the time returned, so a car that is too quick fails just like one
        // that is too slow.
        Assert.InRange(drive.RunUntil(() => drive.Car.speed >= 100, longest: 30), 13, 16);

        Vector3 start = drive.Car.Transform.Position;
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed < 1, longest: 10);
        // Stopping from 100 km/h, or 27.8 m/s, in 38 to 46 metres means a mean deceleration
        // between about 10.2 and 8.4 m/s².
        Assert.InRange(Vector3.Distance(start, drive.Car.Transform.Position), 38, 46);
    }

    [Fact]
    public void WhoeverWasStoppedPushesInFirstGear()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Shrike);
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= 110, longest: 30);
        SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
        // Placed relative to the car, since the place where it reaches 110 km/h depends on its
        // acceleration. At 30.6 m/s it covers the 15 metres in about half a second.
        wall.Transform.Position = drive.Car.Transform.Position + new Vector3(0, 0, 15);
        wall.Add(new BoxCollider { Size = new Vector3(20, 6, 2) });
        drive.Run(3);
        Assert.InRange(drive.Car.speed, -5, 5);
        // Gears are counted from 0. The throttle is still open against the wall, and the gearbox
        // must not stay in the high gear it arrived in.
        Assert.Equal(0, drive.Car.Gearbox!.currentGear);
    }

    /// <summary>Braked before a bend and back on the gas: in the lowest gear that lasts for a while, and without hunting for it.</summary>
    [Theory]
    [InlineData(ECarID.Clerk, 85, 2)]
    [InlineData(ECarID.Clerk, 55, 1)]
    [InlineData(ECarID.Magpie, 60, 1)]
    public void OutOfABendTheAutomaticPullsAtOnce(ECarID id, float slowest, int gear)
    {
        using TestDrive drive = new TestDrive().As(id);
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= 110, longest: 40);
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 0.35f);
        drive.RunUntil(() => drive.Car.speed <= slowest, longest: 10);
        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (1, 0);
        // Allows 0.8 seconds to shift down. From then on the gear is sampled for about a second
        // and must already be the right one and stay so, which rules out both late and repeated
        // shifts.
        drive.Run(0.8f);
        for (float seconds = 0; seconds < 1; seconds += 0.2f)
        {
            drive.Run(0.2f);
            // With gears counted from 0, a 2 is the third gear and a 1 the second.
            Assert.Equal(gear, drive.Car.Gearbox!.currentGear);
        }
    }

    /// <summary>Parts that make a car pull do not let its engine turn any faster, and after a blow its wheels spin.</summary>
    [Theory]
    [InlineData(ECarID.Magpie, "asphalt")]
    [InlineData(ECarID.Nettle, "grass")]
    [InlineData(ECarID.Shrike, "salt")]
    public void NoGearIsHeldAtTheLimitHoweverACarIsTuned(ECarID id, string ground)
    {
        using TestDrive drive = new TestDrive(ground: ground).As(id, "street_seats", "advanced_turbo", "pro_nitro", "advanced_nitro", "street_nitro");
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        (float longest, float held) = (0, 0);
        // Watches for up to 12 seconds and ends in the last gear, where there is nothing left to
        // shift to and running near the limit is no fault of the gearbox.
        for (int i = 0; i < 120 && !drive.Car.Gearbox!.IsInLastGear(); i++)
        {
            // After six seconds the car loses 70 percent of its speed at one stroke, as in a
            // collision, while its wheels still turn fast. High revs must then not keep the
            // automatic waiting in its gear.
            if (i == 60) drive.Car.RB.Velocity *= 0.3f;
            drive.Run(0.1f);
            // Adds up time above 93 percent of the highest revs and starts again from 0 as soon as
            // they drop. The longest unbroken stretch is what counts.
            held = drive.Car.engineRPM > 0.93f * drive.Car.maxEngineRPM ? held + 0.1f : 0;
            longest = MathF.Max(longest, held);
        }
        Assert.InRange(longest, 0, 1.3f);
    }

    /// <summary>Without smoke, slowly enough to steer, and up a hill as well.</summary>
    [Theory]
    [InlineData(ECarID.Clerk, 0, -40, -25)]
    [InlineData(ECarID.Shrike, 0, -40, -25)]
    [InlineData(ECarID.Clerk, 10, -25, -8)]
    [InlineData(ECarID.Shrike, 10, -25, -8)]
    public void ACarBacksOutCalmly(ECarID id, float hill, float fastest, float slowest)
    {
        using TestDrive drive = new TestDrive(slope: -hill).As(id);
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.brakeInput) = (0, 1);
        float wildest = 0;
        // Backwards the slip is negative, so the worst value is the smallest. A value below -1
        // ends the run early; the check after it allows no more than -0.25.
        drive.RunUntil(() => (wildest = MathF.Min(wildest, drive.Car.RearAxle!.leftWheelCollider!.wheelSlipAmountForward)) < -1, longest: 4);
        Assert.InRange(wildest, -0.25f, 0);
        Assert.InRange(drive.Car.speed, fastest, slowest);
    }

    [Fact]
    public void WhoBrakesRightAfterNitroOrABoostStandsSoon()
    {
        using var drive = new TestDrive();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed > 80, 30);
        drive.Driver.brakeInput = 1;
        // For 0.3 seconds both pedals are down, the combination that makes the next test spin its
        // wheels on the spot. Here it must not delay the stop.
        drive.Run(0.3f);
        drive.Driver.throttleInput = 0;

        Assert.InRange(drive.RunUntil(() => drive.Car.speed < 1, 20), 0, 5);
    }

    [Fact]
    public void GasAndBrakeTogetherSpinTheRearWheelsOnTheSpot()
    {
        using var drive = new TestDrive();
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1, 1);
        drive.Run(3);
        // The wheel has to turn fast while the next line finds the car nearly at rest; either
        // check alone would also accept a car that drives off or one that stands with still
        // wheels.
        Assert.InRange(drive.Car.RearAxle!.leftWheelCollider!.WheelCollider.Rpm, 200, 2000);
        Assert.InRange(drive.Car.speed, -2, 2);
    }

    [Theory]
    [InlineData(ECarID.Clerk, false, 1, 5)]
    [InlineData(ECarID.Shrike, false, 1, 5)]
    [InlineData(ECarID.Clerk, true, 8, 12)]
    public void OnSnowFullGasSpinsTheWheelsForAMomentOrForWhoWantsItLonger(ECarID id, bool drifts, float least, float most)
    {
        using TestDrive drive = new TestDrive(ground: "snow").As(id);
        drive.Car.SetDriftMode(drifts);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        float spinning = 0;
        for (int i = 0; i < 120; i++)
        {
            drive.Run(0.1f);
            // Adds up the time with a slip above 0.25 over twelve seconds. Without drift mode it
            // must end after one to five of them, and with it the wheels have to spin for at least
            // eight.
            if (drive.Car.RearAxle!.leftWheelCollider!.wheelSlipAmountForward > 0.25f) spinning += 0.1f;
        }
        Assert.InRange(spinning, least, most);
    }

    [Theory]
    [InlineData("asphalt")]
    [InlineData("snow")]
    public void AbsKeepsTheWheelsRollingInAnEmergencyStop(string ground)
    {
        float with = Locked(true), without = Locked(false);
        // Requiring less than half also demands that the wheels do lock without ABS; two runs that
        // never lock would fail.
        Assert.True(with < without / 2, $"the wheels stood still for {with:0.00} s with ABS and {without:0.00} s without");

        float Locked(bool hasAbs)
        {
            using TestDrive drive = new TestDrive(ground: ground).As(ECarID.Shrike);
            drive.Car.Stability!.ABS = hasAbs;
            (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
            drive.RunUntil(() => drive.Car.speed >= 60, longest: 30);
            (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 1);
            float locked = 0;
            drive.RunUntil(() =>
            {
                // Each call adds the length of one simulation step, so the sum is in seconds.
                // Below 10 rpm a wheel practically stands still: at 20 km/h, the lowest speed
                // looked at, one with a radius of 0.3 m should turn at about 177.
                if (MathF.Abs(drive.Car.FrontAxle!.leftWheelCollider!.WheelCollider.Rpm) < 10) locked += Yard.Step;
                return drive.Car.speed < 20;
            }, longest: 10);
            return locked;
        }
    }

    [Theory]
    [InlineData("asphalt", false, 0, 6)]
    [InlineData("snow", false, 0, 6)]
    [InlineData("asphalt", true, 20, 70)]
    [InlineData("snow", true, 20, 70)]
    public void GasInABendThrowsOutTheTailForWhoWantsIt(string ground, bool drifts, float least, float most)
    {
        using TestDrive drive = new TestDrive(ground: ground).As(ECarID.Shrike);
        drive.Car.SetDriftMode(drifts);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= 35, longest: 20);
        drive.Driver.steerInput = 1;
        drive.Run(2);
        // When steering right, the car moves to the left of where its nose points, and SlideOf is
        // negative. The sign is turned so that the limits read as the size of the slide.
        Assert.InRange(-SlideOf(drive.Car), least, most);
    }

    [Theory]
    [InlineData("asphalt", ECarID.Clerk)]
    [InlineData("asphalt", ECarID.Shrike)]
    [InlineData("snow", ECarID.Clerk)]
    [InlineData("snow", ECarID.Shrike)]
    public void TheHandbrakeThrowsOutTheTailAndSteeringAfterItCatchesIt(string ground, ECarID id)
    {
        using TestDrive drive = new TestDrive(ground: ground).As(id);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= 60, longest: 20);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput, drive.Driver.steerInput) = (1, 0, 1);
        // The tail has to come round, but not at once: at least 0.2 and at most 2.5 seconds may
        // pass until the slide exceeds 15 degrees.
        Assert.InRange(drive.RunUntil(() => SlideOf(drive.Car) < -15, longest: 5), 0.2f, 2.5f);

        drive.Driver.handbrakeInput = 0;
        float calm = 0;
        for (int i = 0; i < 40 && calm < 5; i++)
        {
            // Steers towards where the car is actually going. At a slide of -15 degrees that is
            // full lock to the left, at -5 it is half.
            drive.Driver.steerInput = Math.Clamp(SlideOf(drive.Car) / 10, -1, 1);
            drive.Run(0.1f);
            // Five samples in a row below 5 degrees are needed. One larger value starts the count
            // again, so a tail that swings through the middle is not taken for a car that was
            // caught.
            calm = MathF.Abs(SlideOf(drive.Car)) < 5 ? calm + 1 : 0;
        }
        Assert.Equal(5, calm);
        Assert.InRange(drive.Car.speed, 5, 60); // forwards
    }

    /// <summary>Somebody who only knows whole key presses and sees a sixth of a second late where the car goes.</summary>
    [Theory]
    [InlineData("asphalt", ECarID.Clerk)]
    [InlineData("asphalt", ECarID.Shrike)]
    [InlineData("snow", ECarID.Clerk)]
    [InlineData("snow", ECarID.Shrike)]
    public void ABeginnerAtTheKeyboardStaysOnTheRoad(string ground, ECarID id)
    {
        using TestDrive drive = new TestDrive(ground: ground).As(id);
        // These two calls hand the car over from the scripted driver to keys and sticks; the tests
        // with real input all make them first.
        drive.Car.Inputs!.DisableOverrideInputs();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        Input keys = drive.Stage.Input;
        Transform car = drive.Car.Transform;
        float bend = ground == "snow" ? 270 : 90, furthest = 0;
        // The road runs straight along X = 0 up to Z = 400 and then bends right in a quarter
        // circle around this point. The bend ends where X reaches the radius, which is the
        // condition of the loop.
        Vector3 center = new(bend, 0, 400);
        // Four values wait in the queue, so an angle put in now is acted on four steps of 0.04
        // seconds later, after 0.16 in all.
        Queue<float> seen = new([0, 0, 0, 0]);
        while (car.Position.X < bend)
        {
            // Looks further ahead the faster the car goes: 6 metres at rest and about 18 at 80
            // km/h. The point aimed at lies on the middle of the road, on the straight or on the
            // arc.
            float ahead = 6 + drive.Car.RB.Velocity.Length() * 0.55f;
            Vector3 to = car.Position.Z + ahead < center.Z
                ? new Vector3(0, 0, car.Position.Z + ahead)
                : center + bend * Vector3.Normalize((car.Position + car.Forward * ahead - center) with { Y = 0 });
            Vector3 seenFromCar = car.PointToLocal(to);
            // The angle to that point is reduced by what the car will turn anyway in the next
            // quarter of a second, so that the delayed driver lets go of the key before he has
            // turned too far.
            seen.Enqueue(MathF.Atan2(seenFromCar.X, seenFromCar.Z) - drive.Car.RB.TurningVelocity.Y * 0.25f);
            float way = seen.Dequeue();
            keys.Hold(Key.W, drive.Car.speed < 80);
            // Between -0.04 and 0.04 radians, about 2.3 degrees either way, neither steering key
            // is pressed.
            keys.Hold(Key.D, way > 0.04f);
            keys.Hold(Key.A, way < -0.04f);
            drive.Run(0.04f);

            // On the straight the distance from the middle is X itself; in the bend it is the
            // distance from the centre less the radius. Height is left out of it.
            float off = car.Position.Z < center.Z ? car.Position.X : Vector3.Distance(car.Position with { Y = 0 }, center) - bend;
            furthest = MathF.Max(furthest, MathF.Abs(off));
            // Checked in each step, so a car that leaves the road ends the loop at once.
            Assert.InRange(furthest, 0, 4);
        }
        Assert.InRange(drive.Car.speed, 70, 90);
    }

    /// <summary>The arrow before a bend turns red for whoever is faster than that.</summary>
    [Theory]
    [InlineData(ECarID.Clerk, 0, 55)]
    [InlineData(ECarID.Clerk, 0.11f, 110)] // on the best wheels there are
    [InlineData(ECarID.Shrike, 0, 130)]
    [InlineData(ECarID.Shrike, 0.2f, 80)]
    public void WhatABendAllowsIsKnownForEachCar(ECarID id, float control, float kmh)
    {
        using TestDrive drive = new();
        var service = new CarStatsService(drive.Stage.Content.Asset<CarStatsDB>(CarStatsDB.File), drive.Stage.Content.Asset<CarsDB>(CarsDB.File), new KitsDataService(new DataService(new SaveFolder("")), new PlayerBonuses()));
        CarStats stats = service.GetCarStats(id);
        // The value has to be raised before the stats are applied to the car in the next line,
        // because the bend is driven with what the car was set up with.
        stats.stats[EStatType.Control].cachedValue += control;
        service.SetupCarControllerWithStats(drive.Car, stats, id, 1);
        drive.Car.Inputs!.DisableOverrideInputs();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        drive.Run(0.5f);
        drive.Car.RB.Velocity = new Vector3(0, 0, kmh / 3.6f);
        Input keys = drive.Stage.Input;
        keys.Hold(Key.D, true);
        // One second on the steering key lets the turn become steady before it is measured.
        drive.Run(1);

        Vector3 before = drive.Car.RB.Velocity;
        const float seconds = 0.2f;
        drive.Run(seconds);
        Vector3 now = drive.Car.RB.Velocity;
        float turned = MathF.Acos(Vector3.Dot(Vector3.Normalize(before), Vector3.Normalize(now))), speed = (before.Length() + now.Length()) / 2;
        // The radius is the distance covered divided by the angle turned: at 20 m/s and 0.1
        // radians in 0.2 seconds it is 4 / 0.1 = 40 metres. The speed that FastestIn names for
        // this radius must match the one driven within ten percent.
        Assert.InRange(drive.Car.Inputs.FastestIn(drive.Car, speed * seconds / turned) / speed, 0.9f, 1.1f);
    }

    /// <summary>To the right, from 60 km/h; the keys are still held.</summary>
    static Input BeginDrift(TestDrive drive)
    {
        drive.Car.Inputs!.DisableOverrideInputs();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        Input keys = drive.Stage.Input;
        keys.Hold(Key.W, true);
        drive.RunUntil(() => drive.Car.speed >= 60, longest: 30);
        keys.Hold(Key.D, true);
        keys.Hold(Key.Space, true);
        drive.Run(0.6f);
        return keys;
    }

    /// <summary>With whole key presses: in by the handbrake, round on the gas, and out by letting go.</summary>
    [Theory]
    [InlineData("asphalt", ECarID.Clerk)]
    [InlineData("asphalt", ECarID.Shrike)]
    [InlineData("salt", ECarID.Magpie)]
    [InlineData("sand", ECarID.Clerk)]
    public void ADriftLastsAsLongAsOneWants(string ground, ECarID id)
    {
        using TestDrive drive = new TestDrive(ground: ground).As(id);
        Input keys = BeginDrift(drive);
        // Only the handbrake is let go; gas and steering stay pressed and have to keep the slide
        // going.
        keys.Hold(Key.Space, false);
        drive.Run(0.4f);
        for (int i = 0; i < 15; i++)
        {
            drive.Run(0.2f);
            // Fifteen samples over three seconds must all stay between 20 and 48 degrees, so the
            // drift may neither die down nor end in a spin.
            Assert.InRange(-SlideOf(drive.Car), 20, 48);
        }
        Assert.InRange(drive.Car.speed, 30, 70);

        keys.Hold(Key.D, false);
        drive.Run(1.5f);
        // With the steering key released and the gas still held, the car has 1.5 seconds to
        // straighten out by itself.
        Assert.InRange(SlideOf(drive.Car), -6, 6);
    }

    [Fact]
    public void WhoIsPutBackOntoTheRoadWhileHeDriftsDoesNotVanish()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Clerk);
        BeginDrift(drive);

        // The car is moved in the middle of the slide while the keys are still held, so state left
        // over from the drift meets a sudden jump in position.
        Quorv.Transport(drive.Car, new Vector3(0, 0.5f, 0), Quaternion.Identity);
        drive.Run(1);

        // A position that is no longer a number fails here as well, since NaN sorts below 0.
        Assert.InRange(drive.Car.Transform.Position.Length(), 0, 20);
    }

    /// <summary>A key held down without gas is a bend, and neither a brake nor, at last, a spin.</summary>
    [Theory]
    [InlineData("asphalt", ECarID.Clerk)]
    [InlineData("asphalt", ECarID.Shrike)]
    [InlineData("clay", ECarID.Magpie)]
    public void WhoOnlySteersKeepsHisSpeedAndNeverSpins(string ground, ECarID id)
    {
        using TestDrive drive = new TestDrive(ground: ground).As(id);
        drive.Car.Inputs!.DisableOverrideInputs();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        Input keys = drive.Stage.Input;
        keys.Hold(Key.W, true);
        drive.RunUntil(() => drive.Car.speed >= 50, longest: 30);
        keys.Hold(Key.W, false);
        keys.Hold(Key.D, true);
        drive.Run(2);
        // Takes the length of the whole velocity, sideways part included, so a car that merely
        // slides is not mistaken for one that has been braked.
        Assert.InRange(drive.Car.RB.Velocity.Length() * 3.6f, 38, 50);
        while (drive.Car.speed > 22)
        {
            drive.Run(0.2f);
            // Checked all the way down to 22 km/h, because a tail that lets go late would not show
            // in the first two seconds.
            Assert.InRange(SlideOf(drive.Car), -16, 25);
        }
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
        // The lever has to be fitted first; the gearbox has a selector to set only after this
        // call.
        GearSelector.Give(drive.Car);
        drive.Car.Gearbox!.Selector!.SetGear(gear);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(4);
        // Rounded, so that a car creeping at a few tenths of a km/h still counts as standing in P
        // and N.
        Assert.InRange(MathF.Round(drive.Car.speed), slowest, fastest);
    }

    [Theory]
    [InlineData(Gear.D, 30, 77)] // the engine slows it down
    [InlineData(Gear.N, 78, 100)] // it only rolls
    public void OffTheGasTheLeverDecidesHowFarACarRolls(Gear gear, float slowest, float fastest)
    {
        using var drive = new TestDrive();
        drive.Driver.handbrakeInput = 0;
        GearSelector.Give(drive.Car);
        // The car is brought up to 95 km/h in D in both cases, and the lever moves only after the
        // gas is released. The two ranges do not overlap, so a lever without effect fails one of
        // them.
        drive.Car.Gearbox!.Selector!.SetGear(Gear.D);
        drive.Driver.throttleInput = 1;
        drive.RunUntil(() => drive.Car.speed > 95, 40);
        drive.Driver.throttleInput = 0;
        drive.Car.Gearbox.Selector.SetGear(gear);
        drive.Run(6);
        Assert.InRange(drive.Car.speed, slowest, fastest);
    }

    [Fact]
    public void BackInDriveAFastCarGoesOnInItsHighestGear()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Shrike);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed > 230, longest: 40);
        // The lever is fitted when the car is already beyond 230 km/h. Selecting D must then find
        // the gear that suits this speed instead of starting again from the lowest.
        GearSelector.Give(drive.Car);
        drive.Car.Gearbox!.Selector!.SetGear(Gear.D);
        drive.Run(0.5f);
        Assert.True(drive.Car.Gearbox.IsInLastGear());
    }

    [Fact]
    public void AGamepadDrivesTheCar()
    {
        using var drive = new TestDrive();
        drive.Car.Inputs!.DisableOverrideInputs();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        Input pad = drive.Stage.Input;
        drive.Run(1);

        // Small readings must be swallowed: 0.1 on the stick and 0.03 and 0.04 on the triggers may
        // not move the car. The last two arguments are the brake and the gas.
        pad.ReportSticks(new Vector2(0.1f, 0), default, 0.03f, 0.04f); // at rest, as worn ones are
        drive.Run(1);
        Assert.Equal(0, drive.Car.throttleInput_P);
        Assert.Equal(0, drive.Car.steerInput_P, tolerance: 0.001f);

        pad.ReportSticks(new Vector2(0.6f, 0), default, 0, 1);
        drive.Run(3);
        Assert.InRange(drive.Car.speed, 15, 50);
        Assert.True(drive.Car.Transform.Forward.X > 0.1f, "it must have turned right");

        // Half a brake must stop the car in one to five seconds. It stays pressed for two more,
        // during which the car may not start to back up, although a full brake at rest means
        // reverse.
        pad.ReportSticks(default, default, 0.5f, 0);
        Assert.InRange(drive.RunUntil(() => drive.Car.speed < 1, longest: 6), 1, 5);
        drive.Run(2);
        Assert.InRange(drive.Car.speed, -0.5f, 0.5f); // half a brake is no wish for reverse
    }

    [Fact]
    public void SameInputsLeadToTheSamePlace() => Assert.Equal(Slide(), Slide());

    [Fact]
    public void WhoHasTriedAllBehaviorsGetsHisCarBack()
    {
        // Both runs drive with behavior 0 at the end, but one has been through the others first.
        // Anything that a behavior changes and the next does not set back leads to a different
        // place.
        Assert.Equal(Slide(), Slide(1, 2, 3, 0));
        // Four different results prove that the behaviors have an effect; without that the
        // comparison above would mean nothing.
        Assert.Equal(4, new[] { Slide(0), Slide(1), Slide(2), Slide(3) }.Distinct().Count());
    }

    [Fact]
    public void DrivingLeavesNoGarbage()
    {
        using var drive = new TestDrive();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput, drive.Driver.steerInput) = (0, 0.7f, 0.1f);
        // What is allocated once is left out of the measurement by driving first. From then on
        // four seconds of driving may not allocate a single byte.
        drive.Run(12); // all lists have grown, all gears were in
        Assert.Equal(0, Allocated.By(() => drive.Run(4)));
    }

    /// <summary>In degrees to the right of the nose.</summary>
    static float SlideOf(Quorv_CarController car)
    {
        // The velocity is turned into the car's frame, where X points right and Z forwards. Moving
        // at -1 across and 2 ahead gives about -26.6 degrees, and driving straight backwards gives
        // 180 or -180.
        Vector3 way = car.Transform.DirectionToLocal(car.RB.Velocity);
        return MathF.Atan2(way.X, way.Z) * (180 / MathF.PI);
    }

    /// <summary>
    /// Applies the behaviors in the order given, then always drives the same course: six seconds of
    /// full gas and three with the handbrake and steering to the right, the gas still open. The
    /// final pose sums up all that happened before, so a small difference early on shows in it.
    /// </summary>
    static (Vector3 Place, Quaternion Rotation) Slide(params int[] behaviors)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Magpie);
        foreach (int behavior in behaviors) Quorv.SetBehavior(behavior);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(6);
        (drive.Driver.handbrakeInput, drive.Driver.steerInput) = (1, 0.8f);
        drive.Run(3);
        return (drive.Car.Transform.Position, drive.Car.Transform.Rotation);
    }
}

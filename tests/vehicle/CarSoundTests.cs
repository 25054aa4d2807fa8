/*
 * Checks which sounds a car makes in which situation, and how loud they are. Heard builds a drive
 * with sound, the test brings the car into a state by inputs or a direct call, and Playing lists
 * the sources under the car that are sounding at that moment. Since Playing is only a snapshot,
 * tests for short sounds poll it while time runs. The engine is checked separately through
 * EngineSounds, and the limits and filters through the stage's mixer.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class CarSoundTests
{
    /// <summary>
    /// The negative impulse shows that only the size of a blow counts. The equal volumes for 25000
    /// and 90000 show that loudness has a ceiling.
    /// </summary>
    [Theory]
    [InlineData(-5000, 0.05f, "crash_medium")]
    [InlineData(25000, 0.25f, "crash_heavy")]
    [InlineData(90000, 0.25f, "crash_heavy")]
    public void TheHarderTheBlowTheLouderAndHeavierTheCrash(float impulse, float expected, string clip)
    {
        using TestDrive drive = Heard();
        drive.Car.Audio!.Crash(impulse);
        SoundSource crash = Assert.Single(Playing(drive), source => !source.Clip!.Path.Contains("crash_light")); // the bumper is heard beside it
        Assert.Contains(clip, crash.Clip!.Path);
        // Dividing by the volume set for the first crash clip leaves the factor that the impulse
        // alone produced.
        Assert.Equal(expected, crash.Volume / Quorv_Settings.Instance.crashClips[0].volume, 0.001f);
    }

    [Fact]
    public void EachWayOfDrivingHasItsSounds()
    {
        using TestDrive drive = Heard();
        drive.Run(1);
        Assert.Empty(Names());

        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed > 75, longest: 20);
        drive.Run(2); // the last shift is over
        Assert.Equal(["roll_asphalt", "wind"], Names());

        (drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 0.6f);
        drive.Run(0.3f);
        Assert.Contains("brake_squeal", Names());

        drive.Driver.brakeInput = 1;
        // The brake stays pressed beyond standstill, where it makes the car drive backwards.
        drive.RunUntil(() => drive.Car.speed < -20, longest: 20);
        drive.Run(0.5f);
        Assert.Contains("reverse", Names());
        Assert.DoesNotContain("brake_squeal", Names());

        drive.Car.Audio!.Crash(90000);
        // Light crash clips differ in their last digit. Replacing it with 1 lets any of them
        // match, such as crash_light_3.
        Assert.Contains("crash_light_1", Names().Select(name => name[..^1] + "1"));
        drive.Car.SetAllComponentsActive(false, aiActive: false);
        drive.Run(0.1f);
        Assert.Empty(Names());
        Assert.False(drive.Car.EngineSounds!.Res.Runs);

        // Several wheels may play the same clip, so names are made distinct, and sorted so that
        // they can be compared with a fixed list.
        string[] Names() => [.. Playing(drive).Select(source => Path.GetFileName(source.Clip!.Path)).Distinct().Order()];
    }

    [Fact]
    public void WheelsAreHeardWhereTheySlide()
    {
        using TestDrive drive = Heard();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed > 60, longest: 20);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (1, 0);
        drive.Run(0.6f);
        SoundSource[] skids = [.. Playing(drive).Where(source => source.Clip!.Path.Contains("skid_asphalt"))];
        Assert.Equal(["spring 3", "spring 4"], skids.Select(skid => skid.Object.Parent!.Name).Order()); // the rear ones
    }

    [Fact]
    public void TheDriverHearsTheCarFromInside()
    {
        using TestDrive drive = Heard();
        Quorv_SceneManager roads = Quorv_SceneManager.Instance;
        // The car counts as heard from inside when it is the player's and the active camera is in
        // FPS, so both are set here directly.
        roads.activePlayerVehicle = drive.Car;
        roads.activePlayerCamera = drive.Stage.Scenes.Active.Add("eyes").Add(new Quorv_Camera { cameraMode = Quorv_Camera.CameraMode.FPS });
        drive.Run(0.5f);
        Assert.Equal((1, true), (drive.Car.EngineSounds!.Res.Inside, drive.Stage.Mixer[SoundGroup.Car].LowPass > 0));

        drive.Car.Object.Active = false; // he gets out
        // No time runs in between: switching the car off must itself clear the filter, or
        // everything in the group would stay muffled.
        Assert.Equal(0, drive.Stage.Mixer[SoundGroup.Car].LowPass);
    }

    [Theory]
    [InlineData(0.03f, false)]
    [InlineData(0.12f, true)]
    public void KerbsAreHeardAndSeamsAreNot(float height, bool isHeard)
    {
        using TestDrive drive = Heard();
        drive.Run(1);
        SceneObject kerb = drive.Stage.Scenes.Active.Add("kerb");
        // Half its height is added so that the underside stays at 0.5 and only the upper edge
        // varies, to 0.53 or 0.62.
        kerb.Transform.Position = new Vector3(0, 0.5f + height / 2, 8);
        kerb.Add(new BoxCollider { Size = new Vector3(10, height, 4) });
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 0.6f);
        bool heard = false;
        // One reading above the threshold is remembered, as the sound may be over by the next.
        // Without any, the run ends once the car is past 20 metres, well behind the kerb.
        drive.RunUntil(() => (heard |= Playing(drive).Exists(source => source.Clip!.Path.Contains("kerb") && source.Volume > 0.05f)) || drive.Car.Transform.Position.Z > 20, longest: 20);
        Assert.Equal(isHeard, heard);
    }

    [Fact]
    public void TheLongerThePullTheLouderTheExhaustPops()
    {
        using TestDrive drive = Heard();
        GearSelector.Give(drive.Car); // in neutral
        drive.Run(1);
        // The short pull must come first, as the operands run in order. It has to be heard at all,
        // yet stay below 70 percent of the long one.
        float tap = LoudestPop(after: 0.8f), pull = LoudestPop(after: 2);
        Assert.InRange(tap, 0.01f, pull * 0.7f);

        float LoudestPop(float after)
        {
            drive.Driver.throttleInput = 1;
            drive.Run(after);
            drive.Driver.throttleInput = 0;
            float loudest = 0;
            drive.RunUntil(() =>
            {
                foreach (SoundSource source in Playing(drive))
                    if (source.Clip!.Path.Contains("exhaust_flame")) loudest = MathF.Max(loudest, source.Volume);
                return false;
            }, longest: 1.5f);
            return loudest;
        }
    }

    [Fact]
    public void WhoKeepsHisSpeedByTappingTheGasHearsNoVolley()
    {
        using TestDrive drive = Heard();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed > 60, longest: 20);
        int bangs = 0;
        bool wasHeard = false;
        for (int tap = 0; tap < 40; tap++)
        {
            // Full gas below 60 and none above makes the throttle flicker around that speed for
            // four seconds.
            drive.Driver.throttleInput = drive.Car.speed < 60 ? 1 : 0;
            drive.Run(0.1f);
            bool isHeard = Playing(drive).Exists(static source => source.Clip!.Path.Contains("exhaust_flame"));
            // Only the change from silence to sound counts, so a bang that lasts over several
            // readings is one bang.
            if (isHeard && !wasHeard) bangs++;
            wasHeard = isHeard;
        }
        Assert.InRange(bangs, 0, 2);
    }

    [Fact]
    public void AmongMoreCarsThanCanBeHeardTheDriverHearsHisOwn()
    {
        using TestDrive drive = Heard();
        drive.Stage.Scenes.Active.Add("ears").Add<SoundListener>();
        Quorv_SceneManager.Instance.activePlayerVehicle = drive.Car;
        int mostHeard = 0;
        for (int i = 1; i < 24; i++)
        {
            SceneObject made = drive.Stage.Content.Template("vehicle/saloon").Spawn();
            // Rows of six, 3 metres apart: car 7 stands at x 3, z 6. Counting from 1 leaves the
            // place at the origin free.
            made.Transform.Position = new Vector3(i % 6 * 3, 0.55f, i / 6 * 6);
            made.Get<Quorv_CarController>()!.Inputs!.OverrideInputs(new Quorv_Inputs { throttleInput = 1, steerInput = i % 3 - 1 });
        }
        // The wait ends early only if the limit is exceeded, so the equality below proves that it
        // was reached and kept.
        drive.RunUntil(() => (mostHeard = Math.Max(mostHeard, drive.Stage.Mixer.Heard)) > Mixer.MostHeard, longest: 4);
        Assert.Equal(Mixer.MostHeard, mostHeard);
        Assert.True(drive.Car.EngineSounds!.Res.StaysHeard);
    }

    [Fact]
    public void ListeningLeavesNoGarbage()
    {
        using TestDrive drive = Heard();
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 0.7f);
        // Gears, a flat tyre and a crash all happen once before the measurement, so that what they
        // load on first use is not counted as garbage.
        drive.Run(14); // all gears were in
        drive.Car.AllWheelColliders[0].Deflate();
        drive.Run(4);
        drive.Car.Audio!.Crash(9000);
        drive.Run(3);
        Assert.Equal(0, Allocated.By(() =>
        {
            drive.Car.Audio.Crash(9000);
            drive.Run(2);
        }));
    }

    static TestDrive Heard()
    {
        var drive = new TestDrive();
        drive.Stage.AddSounds();
        return drive;
    }

    /// <summary>
    /// Looks only below the car's own object, so sounds of other cars and of the surroundings are
    /// left out.
    /// </summary>
    static List<SoundSource> Playing(TestDrive drive)
    {
        List<SoundSource> sources = [];
        drive.Car.Object.GetInTree(sources);
        sources.RemoveAll(static source => !source.IsPlaying);
        return sources;
    }
}

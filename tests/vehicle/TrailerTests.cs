/*
 * Hitches a boat trailer to a test car and checks which positions allow it, how the pair drives,
 * brakes and parts, and that moving the car brings the trailer along. Park places the trailer and
 * time is run so it can settle. A test then sets isTryingToAttach on the car's attacher and runs
 * on until IsTrailerAttached holds or time is up. The link is judged by the distance between the
 * attacher on the car and the one on the trailer.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>
/// Park uses the GameWorld that is shared between tests, and xUnit does not run the tests of one
/// collection at the same time.
/// </summary>
[Collection(TheWorld.Name)]
public class TrailerTests
{
    [Fact]
    public void ATrailerBehindTheCarIsPulledUpTowedAndLeftStanding()
    {
        using var drive = new TestDrive();
        Quorv_TruckTrailer trailer = Park(drive, new Vector3(0.7f, 0, -7.6f), turn: -14);
        Quorv_TrailerAttacher hitch = drive.Car.OtherAddonsManager!.TrailerAttacher!;
        List<string> told = [];
        trailer.onAttached += _ => told.Add("attached");
        trailer.onDetached += _ => told.Add("detached");
        drive.Run(2);
        Assert.True(hitch.IsTrailerNearby);
        // The place is taken only after 2 s, so that settling on the ground does not count as
        // rolling.
        Vector3 stood = trailer.Transform.Position;
        drive.Run(2);
        Assert.True(Vector3.Distance(stood, trailer.Transform.Position) < 0.01f, "it rolls away");

        // This only states the wish. The attaching happens over the following steps, and the flag
        // must be down again once it is done.
        hitch.isTryingToAttach = true;
        drive.RunUntil(() => hitch.IsTrailerAttached, longest: 8);
        Assert.Equal(["attached"], told);
        Assert.False(hitch.isTryingToAttach);

        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed > 70, longest: 30);
        float gap = 0, fold = 0, time = 0;
        // The condition always answers no, so this drives the full 6 s and serves to steer and
        // measure before each step.
        drive.RunUntil(() =>
        {
            // time grows by 0.05 per step whatever the step lasts, which swings the wheel smoothly
            // from side to side by up to 0.35.
            drive.Driver.steerInput = 0.35f * MathF.Sin(time += 0.05f);
            gap = MathF.Max(gap, Vector3.Distance(hitch.Transform.Position, trailer.attacher.Transform.Position));
            fold = MathF.Max(fold, Smooth.AngleBetween(drive.Car.Transform.WorldAngles.Y, trailer.Transform.WorldAngles.Y));
            return false;
        }, longest: 6);
        // The fold must exceed 1 degree, otherwise the trailer never really swung and the small
        // gap would prove little.
        Assert.True(gap < 0.12f && fold is > 1 and < 50, $"the hitch gave way by {gap} m, the trailer folded by {fold} degrees");

        (drive.Driver.steerInput, drive.Driver.throttleInput, drive.Driver.brakeInput) = (0, 0, 1);
        drive.RunUntil(() =>
        {
            // Here the angle is overwritten rather than kept at its largest, so what is checked is
            // how the pair stands at the end.
            fold = Smooth.AngleBetween(drive.Car.Transform.WorldAngles.Y, trailer.Transform.WorldAngles.Y);
            return drive.Car.speed < 1;
        }, longest: 10);
        Assert.True(fold < 50, $"it came round the car: {fold} degrees");
        (drive.Driver.brakeInput, drive.Driver.handbrakeInput) = (0, 1);
        drive.Run(1);
        hitch.Detach();
        // No time has run since Detach, so this is an attempt in the same moment, and it has to be
        // refused.
        Assert.False(trailer.AttachTrailer(drive.Car)); // one press never does two things
        Assert.Equal(["attached", "detached"], told);
        stood = trailer.Transform.Position;
        drive.Run(3);
        // An upward axis with Y above 0.99 leans by no more than about 8 degrees, so the trailer
        // has not tipped over.
        Assert.True(Vector3.Distance(stood, trailer.Transform.Position) < 0.3f && trailer.Transform.Up.Y > 0.99f, $"it went {Vector3.Distance(stood, trailer.Transform.Position)} m and leans: {trailer.Transform.Up}; {trailer.Transform.Position}");
    }

    [Theory]
    [InlineData(0, -14, 0, false)] // too far
    [InlineData(0, -7.4f, 60, false)] // it looks elsewhere
    [InlineData(1.9f, -8.2f, 0, true)] // the rest is done by hand
    [InlineData(2, -8, -42, true)]
    public void OnlyWhatStandsRoughlyBehindTheCarIsHitchedUp(float x, float z, float turn, bool isOffered)
    {
        using var drive = new TestDrive();
        Park(drive, new Vector3(x, 0, z), turn);
        drive.Run(1);
        Quorv_TrailerAttacher hitch = drive.Car.OtherAddonsManager!.TrailerAttacher!;
        Assert.Equal(isOffered, hitch.IsTrailerNearby);
        hitch.isTryingToAttach = true;
        // For a trailer that is not offered this runs the whole 8 s, so the check below shows that
        // insisting does not help either.
        drive.RunUntil(() => hitch.IsTrailerAttached, longest: 8);
        Assert.Equal(isOffered, hitch.IsTrailerAttached);
    }

    [Fact]
    public void ACarThatIsBroughtBackToTheRoadBringsItsTrailer()
    {
        using var drive = new TestDrive();
        Quorv_TruckTrailer trailer = Park(drive, new Vector3(0, 0, -7.4f), turn: 0);
        Quorv_TrailerAttacher hitch = drive.Car.OtherAddonsManager!.TrailerAttacher!;
        drive.Run(1);
        hitch.isTryingToAttach = true;
        drive.RunUntil(() => hitch.IsTrailerAttached, longest: 8);
        Assert.True(hitch.IsTrailerAttached);

        // The car jumps 300 m and turns by 90 degrees. A trailer left where it was would show as a
        // gap far beyond the 5 cm allowed.
        Quorv.Transport(drive.Car, new Vector3(300, 0.5f, 40), Angles.ToRotation(new Vector3(0, 90, 0)));
        drive.Run(1);
        Assert.True(Vector3.Distance(hitch.Transform.Position, trailer.attacher.Transform.Position) < 0.05f);
        Assert.True(Vector3.Distance(drive.Car.Transform.Position, new Vector3(300, 0.5f, 40)) < 1);
    }

    static Quorv_TruckTrailer Park(TestDrive drive, Vector3 place, float turn)
    {
        // The world has to exist before the trailer is spawned into it.
        GameWorld.GetOrMake();
        Quorv_TruckTrailer trailer = drive.Stage.Content.Template("world/things/boat_trailer").Spawn<Quorv_TruckTrailer>()!;
        trailer.Transform.SetPose(place + new Vector3(0, 0.55f, 0), Angles.ToRotation(new Vector3(0, turn, 0)));
        return trailer;
    }
}

/*
 * Lets street people walk, watch and talk around a car, a player and each other, and checks how
 * near they come. The tests that use Passerby hang them below a "street" object, add StreetLife
 * once they are all there, and run half a second before measuring. Positions are given and read in
 * the car's own space, so the numbers hold wherever the car stands. GameWorld is shared between
 * test classes, which is why this one belongs to the TheWorld collection: xUnit runs the classes
 * of a collection one after another.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class StreetLifeTests
{
    [Theory]
    [InlineData(0, "docker_2")]
    [InlineData(4, "angler")]
    [InlineData(11, "widow_2")]
    [InlineData(2, "fisher_in_town")]
    public void NobodyMeetsHimselfInTheStreet(int face, string person)
    {
        AvatarsDB faces = GameContent.Shared.Asset<AvatarsDB>("config/avatars");
        Template self = GameContent.Shared.Template($"people/street/{person}");

        string other = faces.OtherThan(face, self).Path;
        // Five letters are enough to catch variants of one person: "docker_2" gives "docke", so
        // "docker" is refused as well.
        Assert.False(other.StartsWith($"people/street/{person[..5]}"));
        // Whoever replaces him must match the ending, so somebody in town clothes is replaced only
        // by another "_in_town".
        Assert.Equal(person.EndsWith("_in_town"), other.EndsWith("_in_town"));
        // With any other face he may stay himself. The remainder keeps the index within 0 to 11:
        // face 11 is tried against 0.
        Assert.Equal(self, faces.OtherThan((face + 1) % 12, self));
    }

    [Fact]
    public void NobodySaysWhatTheNextOneHasJustSaid()
    {
        var heard = new HeardInTown();
        string[] street = ["boat", "steps", "ferry"], hall = ["ferry", "tide"];

        // One HeardInTown remembers across both lists. The hall's second turn gives "tide" because
        // "ferry" was just said, the fifth call offers only "ferry" and gets it although it was
        // said before, and the last returns to "boat", which was said longest ago.
        Assert.Equal(["boat", "steps", "ferry", "tide", "ferry", "boat"], new[] { street, street, hall, hall, street.Except(["boat", "steps"]), street }.Select(heard.Next));
    }

    /// <summary>
    /// The numbers are metres in the car's space, along z for goal and reaches. He sets out at z =
    /// -12; a goal of 0 lies inside the car, so there he is expected never to leave his start.
    /// </summary>
    [Theory]
    [InlineData(0, 12, 12)]
    [InlineData(1.2f, 12, 12)] // a wall stands beside its nearer side
    [InlineData(0, 0, -12)] // it stands where he wants to
    [InlineData(0, 12, 12, true)]
    public void NobodyWalksThroughAParkedCar(float wallAt, float goal, float reaches, bool hasDriverLeft = false)
    {
        using TestDrive drive = new();
        GameWorld world = GameWorld.GetOrMake();
        if (hasDriverLeft)
        {
            // With the driver gone the Car component is disabled, but its object still stands in
            // the scene and has to be walked round all the same.
            world.mainCarView = drive.Car.Object.Add(new CarView { Enabled = false });
            drive.Car.Enabled = false;
        }
        if (wallAt != 0)
        {
            SceneObject wall = drive.Stage.Scenes.Active.Add("wall");
            // He comes at x = 0.3, so the positive side is the shorter way round. A wall at 1.2
            // closes it and he has to take the other.
            wall.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(wallAt, 0, 0));
            wall.Add(new BoxCollider { Size = new Vector3(0.2f, 4, 9) });
        }
        SceneObject street = drive.Stage.Scenes.Active.Add("street"), corner = street.AddChild("corner");
        corner.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0.3f, -0.5f, -12));
        corner.Add(new Passerby { person = drive.Stage.Content.Template("people/street/docker"), way = [drive.Car.Transform.PointToWorld(new Vector3(0.3f, -0.5f, goal))], pause = 1 });
        street.Add(new StreetLife());
        drive.Run(0.5f);
        Transform walker = corner.GetInTree<Animator>()!.Transform;

        // It begins at his starting z, so a walker who never moves yields -12, as the third case
        // expects.
        float farthest = -12;
        // The condition never becomes true, so the run lasts its full length and the check inside
        // is made each time it is asked, not just at the end.
        drive.RunUntil(() =>
        {
            Vector3 place = drive.Car.Transform.PointToLocal(walker.Position);
            farthest = MathF.Max(farthest, place.Z);
            Assert.False(MathF.Abs(place.X) < 1 && MathF.Abs(place.Z) < 2.3f, $"he is in the car: {place}");
            return false;
        }, longest: 32);
        Assert.Equal(reaches, farthest, 0.3f);
    }

    /// <summary>
    /// The walker goes from z = -6 to 6 along x = 0. In the second case the player stands at 0.5
    /// and looks towards -X, so the walker must leave his line and pass beyond 0.5.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1)] // he looks across their way, so they pass behind his back
    [InlineData(0.5f, 0, -1)]
    [InlineData(0, 1.2f, 1)] // there a wall leaves no room
    public void NobodyWalksThroughThePlayersPicture(float aside, float wallAt, float looksTo)
    {
        using var test = new TestStage();
        // The wall goes up on the negative side, which is behind the player's back when he looks
        // towards +X.
        if (wallAt != 0) test.AddBlock("wall", new Vector3(-wallAt, 1, 0), new Vector3(0.2f, 4, 9));
        SceneObject walker = test.Add("walker");
        walker.Transform.Position = new Vector3(0, 0, -6);
        Vector3 player = new(aside, 0, 0), goal = new(0, 0, 6);
        (float nearest, float passedAt) = (float.MaxValue, 0);
        // 400 steps of 0.05 m allow 20 m for a way of 12, so a detour fits but a walker who is
        // stuck still ends the loop.
        for (int i = 0; i < 400 && (goal - walker.Transform.Position).Length() > 0.2f; i++)
        {
            // The next point is asked for anew at each step, from where he stands now; he goes
            // only 0.05 m towards it.
            Vector3 next = PastPeople.PastPlayer(goal, walker, player, looksTo * Vector3.UnitX);
            walker.Transform.Position += 0.05f * Vector3.Normalize(next - walker.Transform.Position);
            nearest = MathF.Min(nearest, Vector3.Distance(player, walker.Transform.Position));
            // One step is shorter than this band of 0.1 m, so he can't jump over it unseen.
            if (MathF.Abs(walker.Transform.Position.Z) < 0.05f) passedAt = walker.Transform.Position.X;
        }
        Assert.InRange(Vector3.Distance(goal, walker.Transform.Position), 0, 0.2f);
        Assert.True(nearest > 1.1f, $"he comes as near as {nearest} m");
        // Without a wall he passes on the side away from the look, with one on the side looked at.
        // For aside 0.5 and looksTo -1 the sign must be +1, so passedAt lies above 0.5.
        Assert.Equal(wallAt != 0 ? looksTo : -looksTo, MathF.Sign(passedAt - aside));
    }

    [Fact]
    public void WhoeverMeetsSomebodyDoesNotWalkThroughHim()
    {
        using TestDrive drive = new();
        GameWorld.GetOrMake();
        SceneObject street = drive.Stage.Scenes.Active.Add("street");
        Vector3 from = drive.Car.Transform.PointToWorld(new Vector3(8, -0.5f, -6)), to = drive.Car.Transform.PointToWorld(new Vector3(8, -0.5f, 6));
        // Each one's start is the other's goal, so both use the same line and must meet on it.
        Passerby[] two = [.. new[] { (From: from, To: to), (From: to, To: from) }.Select(ends =>
        {
            SceneObject corner = street.AddChild("corner");
            corner.Transform.Position = ends.From;
            return corner.Add(new Passerby { person = drive.Stage.Content.Template("people/street/docker"), way = [ends.To], pause = 0.5f });
        })];
        street.Add(new StreetLife());
        drive.Run(0.5f);

        float nearest = float.MaxValue;
        drive.RunUntil(() =>
        {
            nearest = MathF.Min(nearest, (two[0].Place - two[1].Place).XZDistance());
            return (two[0].Place - to).XZDistance() < 0.3f;
        }, longest: 20);
        // The upper bound matters too: it proves that they did meet, since two who kept far apart
        // would show nothing.
        Assert.InRange(nearest, 0.6f, 2);
        // RunUntil also ends when its time is up, so his arrival is checked separately.
        Assert.InRange((two[0].Place - to).XZDistance(), 0, 0.3f);
    }

    /// <summary>Also who claps for it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverWatchesARaceStepsBackFromACarThatComesAtHim(bool claps)
    {
        using TestDrive drive = new TestDrive().As(ECarID.Shrike);
        GameWorld.GetOrMake();
        SceneObject street = drive.Stage.Scenes.Active.Add("street"), corner = street.AddChild("corner");
        corner.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(0.4f, -0.5f, 60));
        Passerby watcher = corner.Add(new Passerby { person = drive.Stage.Content.Template("people/street/docker") });
        street.Add(new StreetLife());
        drive.Run(0.5f);
        // He is invited to the very place where he stands, so clapping gives him no reason to walk
        // off before the car comes.
        if (claps) watcher.Invite([watcher.Place], "Clap", drive.Car.Transform);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);

        // Measured just before the car reaches him. He began 0.4 m from its middle line, so at
        // least 1.2 means that he gave way, and at most 6 that he did not run off.
        drive.RunUntil(() => drive.Car.Transform.PointToLocal(watcher.Place).Z < 2, longest: 12);
        Assert.InRange(MathF.Abs(drive.Car.Transform.PointToLocal(watcher.Place).X), 1.2f, 6);
    }

    [Fact]
    public void WhoeverStandsBehindSomebodyWhoStepsBackDoesSoToo()
    {
        using TestDrive drive = new TestDrive().As(ECarID.Shrike);
        GameWorld.GetOrMake();
        SceneObject street = drive.Stage.Scenes.Active.Add("street");
        List<Passerby> rows = [];
        // They stand 0.8 m apart, one behind the other as seen from the car's path, so the first
        // can't step back far without coming into the second.
        foreach (float aside in (float[])[0.7f, 1.5f, 2.3f])
        {
            SceneObject place = street.AddChild("place");
            place.Transform.Position = drive.Car.Transform.PointToWorld(new Vector3(aside, -0.5f, 60));
            rows.Add(place.Add(new Passerby { person = drive.Stage.Content.Template("people/street/docker") }));
        }
        street.Add(new StreetLife());
        drive.Run(0.5f);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.Transform.PointToLocal(rows[0].Place).Z < -3, longest: 12);

        // Zipping the list with itself shifted by one gives the neighbours: first and second, then
        // second and third.
        foreach ((Passerby before, Passerby behind) in rows.Zip(rows.Skip(1)))
            Assert.True(Vector3.Distance(before.Place, behind.Place) > 0.45f, $"they stand in each other: {Vector3.Distance(before.Place, behind.Place):0.00} m");
    }
}

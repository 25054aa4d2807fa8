/*
 * Checks the skidmark manager twice: fed by hand with wheel contacts, and fed by a car that brakes
 * from 50. Both tests count the visible quads through Shown, which draws the ground marks from
 * high above into a fresh list.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SkidmarkTests
{
    [Fact]
    public void TrailsEndWhereTheGroundChangesAndDoNotDisturbEachOther()
    {
        using var test = new TestStage(GameContent.Open());
        Quorv_SkidmarksManager marks = Quorv_SkidmarksManager.Instance;
        int left = -1, right = -1;
        for (int i = 1; i <= 10; i++)
        {
            // One wheel on asphalt, the other on grass from half way on.
            left = marks.AddSkidMark(new Vector3(1, 0, i * 0.4f), Vector3.UnitY, 1, 0.2f, left, 0);
            // Each trail hands back its own last index, which is what joins a new mark to the one
            // before.
            right = marks.AddSkidMark(new Vector3(3, 0, i * 0.4f), Vector3.UnitY, 1, 0.2f, right, i <= 5 ? 0 : 3);
        }
        // Ten joined marks give 9 quads on the left. On the right the surface changes after the
        // fifth, so two runs of five give 4 and 4.
        Assert.Equal(9 + 4 + 4, Shown(test.Stage));
        Assert.Equal(left, marks.AddSkidMark(new Vector3(1, 0, 4.2f), Vector3.UnitY, 1, 0.2f, left, 0)); // too near for a new one

        for (int i = 0, last = -1; i < 3000; i++) last = marks.AddSkidMark(new Vector3(5, 0, 1 + i * 0.4f), Vector3.UnitY, 1, 0.2f, last, 0);
        // The 3000 marks could make 2999 quads, but surface 0 shows no more than 1024, while the 4
        // on surface 3 remain.
        Assert.Equal(1024 + 4, Shown(test.Stage));
        marks.CleanSkidmarks();
        Assert.Equal(0, Shown(test.Stage));
    }

    [Theory]
    [InlineData(0, 20, 0)]  // rolls along
    [InlineData(1, 20, 40)] // two locked wheels
    [InlineData(1, 0, 0)]   // on the world's axis
    public void TyresThatSlideLeaveMarks(float handbrake, float place, int least)
    {
        using var drive = new TestDrive();
        drive.Car.RB.Warp(new Vector3(place, 0.55f, 10), Quaternion.Identity);
        drive.Run(1);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.RunUntil(() => drive.Car.speed >= 50, longest: 10);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (handbrake, 0);
        drive.Run(2);
        // With least at 0 the range is 0 to 0, so a single mark fails; with 40 it is 40 to 120.
        Assert.InRange(Shown(drive.Stage), least, least * 3);
    }

    static int Shown(Stage stage)
    {
        var list = new QuadList();
        // From above, where everything is in sight.
        list.Begin(new ViewAxes(new Vector3(0, 0, 300), Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitY), ViewPoint.Parallel(2000, 2000), 0);
        foreach (GroundMarks marks in stage.Drawing.Effects.OfType<GroundMarks>())
        {
            // The eye is 300 m up, so the reach is widened to take in marks that far away.
            marks.Reach = 1000;
            marks.Show(list);
        }
        return list.Count;
    }
}

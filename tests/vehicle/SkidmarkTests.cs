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
            left = marks.AddSkidMark(new Vector3(1, 0, i * 0.3f), Vector3.UnitY, 1, 0.2f, left, 0);
            right = marks.AddSkidMark(new Vector3(3, 0, i * 0.3f), Vector3.UnitY, 1, 0.2f, right, i <= 5 ? 0 : 3);
        }
        Assert.Equal(9 + 4 + 4, Shown(test));
        Assert.Equal(left, marks.AddSkidMark(new Vector3(1, 0, 3.05f), Vector3.UnitY, 1, 0.2f, left, 0)); // too near for a new one

        for (int i = 0, last = -1; i < 3000; i++) last = marks.AddSkidMark(new Vector3(5, 0, 1 + i * 0.2f), Vector3.UnitY, 1, 0.2f, last, 0);
        Assert.Equal(1024 + 4, Shown(test));
        marks.CleanSkidmarks();
        Assert.Equal(0, Shown(test));
    }

    static int Shown(TestStage test)
    {
        var list = new QuadList();
        // From above, where everything is in sight.
        list.Begin(new ViewAxes(new Vector3(0, 0, 300), Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitY), ViewPoint.Parallel(2000, 2000), 0);
        foreach (Effect effect in test.Stage.Drawing.Effects)
        {
            ((GroundMarks)effect).Reach = 1000;
            effect.Show(list);
        }
        return list.Count;
    }
}

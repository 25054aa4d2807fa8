/*
 * Runs a car at 19 m/s into a town sign, then warps that sign about before a camera. The sign must
 * stay active throughout, and its mesh counts as aside only while it stands in the view.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SignpostTests
{
    [Fact]
    public void WhoRanItOverSeesPastItAndItIsStillThereBesideHim()
    {
        using var drive = new TestDrive();
        drive.Run(0.5f);
        SceneObject sign = drive.Stage.Content.Template("models/town_signs/street town").Spawn();
        Vector3 stood = sign.Transform.LocalPosition = drive.Car.Transform.Position with { Y = 0.5f } + Vector3.UnitZ * 12;
        Body body = sign.Add(new Body { Mass = 26 });
        sign.Add<SolidParts>();
        sign.Add<Quorv_Prop>();
        SceneObject eye = drive.Car.Object.AddChild("eye");
        eye.Add<Camera>();
        eye.Transform.LocalPosition = new Vector3(0, 1.7f, -5.5f);

        // TestDrive starts with the handbrake pulled, which would brake the push given below.
        drive.Driver.handbrakeInput = 0;
        drive.Car.RB.Velocity = Vector3.UnitZ * 19;
        drive.RunUntil(() => Vector3.Distance(stood, sign.Transform.Position) > 0.1f, longest: 2);
        Assert.True(sign.Active);

        foreach ((float aside, bool isInTheWay) in ((float, bool)[])[(0, true), (3, false)])
        {
            // The offset is in the camera's own axes: 1.5 m ahead and 1.5 m down, first straight
            // before it, then 3 m to the side.
            body.Warp(eye.Transform.PointToWorld(new Vector3(aside, -1.5f, 1.5f)), Quaternion.Identity);
            drive.Run(0.04f);
            Assert.True(sign.Active);
            Assert.Equal(isInTheWay, sign.GetInTree<MeshView>()!.IsAside);
        }
    }
}

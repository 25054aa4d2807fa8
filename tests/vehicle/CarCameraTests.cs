using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class CarCameraTests
{
    [Fact]
    public void AnExplosionShakesTheViewAndLeavesItWhereItWas()
    {
        using TestDrive drive = new();
        SceneObject view = drive.Stage.Scenes.Active.Add("view");
        view.AddChild("camera").Add<Camera>();
        var camera = view.Add(new Quorv_Camera { TPSAutoFocus = false });
        camera.SetTarget(drive.Car);
        (float distance, float height) = (camera.TPSDistance, camera.TPSHeight);
        drive.Run(0.1f);

        camera.StartExplosionShake(distance + 3, height + 1, duration: 0.5f);
        float nearest = distance, farthest = distance;
        drive.RunUntil(() =>
        {
            (nearest, farthest) = (MathF.Min(nearest, camera.TPSDistance), MathF.Max(farthest, camera.TPSDistance));
            return false;
        }, longest: 0.5f);
        Assert.InRange(farthest, distance + 2, distance + 3);
        Assert.Equal(distance, nearest);

        drive.Run(1.2f);
        Assert.Equal((distance, height), (camera.TPSDistance, camera.TPSHeight));
    }
}

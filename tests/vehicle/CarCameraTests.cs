using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class CarCameraTests
{
    [Theory]
    [InlineData(Quorv_Camera.CameraMode.TPS)]
    [InlineData(Quorv_Camera.CameraMode.FPS)]
    [InlineData(Quorv_Camera.CameraMode.WHEEL)]
    [InlineData(Quorv_Camera.CameraMode.FIXED)]
    [InlineData(Quorv_Camera.CameraMode.CINEMATIC)]
    [InlineData(Quorv_Camera.CameraMode.TOP)]
    public void TheCarGlidesThroughThePictureHoweverLongFramesTake(Quorv_Camera.CameraMode mode)
    {
        using TestDrive drive = new();
        Transform lens = See(drive, out Quorv_Camera camera);
        camera.ChangeCamera(mode);
        (drive.Driver.handbrakeInput, drive.Driver.throttleInput) = (0, 1);
        drive.Run(2);

        var random = new Random(3);
        Vector3 place = default, speed = default;
        float largestJump = 0;
        for (int frame = 0; frame < 100; frame++)
        {
            float seconds = 0.008f + random.NextSingle() * 0.025f;
            drive.Stage.RunFrames(1, seconds);
            Vector3 now = lens.PointToLocal(drive.Car.Transform.Position), nowSpeed = (now - place) / seconds;
            if (frame > 1) largestJump = MathF.Max(largestJump, Vector3.Distance(nowSpeed, speed));
            (place, speed) = (now, nowSpeed);
        }
        Assert.Equal(mode, camera.cameraMode);
        Assert.InRange(largestJump, 0, 0.4f); // metres per second
        Assert.Equal(0, Allocated.By(() => drive.Stage.RunFrames(50, 0.02f)));
    }

    [Fact]
    public void TheKeyLeadsThroughAllViewsAndBack()
    {
        using TestDrive drive = new();
        See(drive, out Quorv_Camera camera);
        List<Quorv_Camera.CameraMode> seen = [];
        camera.OnCameraModeUpdated += seen.Add;

        for (int i = 0; i < 6; i++) Quorv_InputManager.Instance.ChangeCamera();
        Assert.Equal([Quorv_Camera.CameraMode.FPS, Quorv_Camera.CameraMode.WHEEL, Quorv_Camera.CameraMode.FIXED, Quorv_Camera.CameraMode.CINEMATIC, Quorv_Camera.CameraMode.TOP, Quorv_Camera.CameraMode.TPS], seen);

        (camera.useHoodCameraMode, camera.useWheelCameraMode, camera.useFixedCameraMode, camera.useCinematicCameraMode, camera.useTopCameraMode) = (false, false, false, false, false);
        camera.ChangeCamera();
        Assert.Equal(Quorv_Camera.CameraMode.TPS, camera.cameraMode);
    }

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

    static Transform See(TestDrive drive, out Quorv_Camera camera)
    {
        SceneObject place = drive.Stage.Scenes.Active.Add("place");
        place.Active = false;
        SceneObject view = drive.Stage.Content.Template("vehicle/camera").Spawn(place);
        Camera lens = view.AddChild("camera").Add<Camera>();
        place.Active = true;
        camera = view.Get<Quorv_Camera>()!;
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car, isControllable: true, engineState: true);
        drive.Run(1);
        return lens.Transform;
    }
}

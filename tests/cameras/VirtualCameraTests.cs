using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class VirtualCameraTests
{
    [Fact]
    public void ThePictureGlidesToWhoeverIsSwitchedOnLastEvenWhileHeMoves()
    {
        using var test = new TestStage();
        SceneObject picture = test.Add("picture"), car = test.Add("car"), far = test.Add("far");
        picture.Add<Camera>();
        var brain = picture.Add<CameraBrain>();
        var hood = car.Add(new VirtualCamera { FieldOfView = 80 });
        test.Run(1);
        Assert.Equal((hood, false), (brain.ActiveCamera, brain.IsBlending));

        car.Transform.Position = new Vector3(0, 0, 100);
        far.Transform.SetPose(new Vector3(10, 0, 100), Angles.ToRotation(new Vector3(0, 90, 0)));
        test.Run(1);
        VirtualCamera other = far.Add(new VirtualCamera { FieldOfView = 40, BlendSeconds = 1 });
        Assert.Equal(car.Transform.Position, picture.Transform.Position);
        test.Run(5);
        Near(new Vector3(5, 0, 100), 45, 60);

        far.Transform.Position += new Vector3(0, 0, 50);
        test.Run(1, 0.0001f);
        Near(new Vector3(5, 0, 150), 45, 60);
        test.Run(5);
        Near(new Vector3(10, 0, 150), 90, 40);

        other.Enabled = false;
        hood.BlendSeconds = 0;
        test.Run(1);
        Near(new Vector3(0, 0, 100), 0, 80);

        (hood.BlendSeconds, other.BlendSeconds, other.Enabled) = (1, 0, true);
        test.Run(1);
        Near(new Vector3(10, 0, 150), 90, 40);
        other.Enabled = false;
        test.Run(1);
        Near(new Vector3(0, 0, 100), 0, 80);

        // Round what stands between, there and back.
        (other.BlendSeconds, other.Bow, other.Enabled) = (1, new Vector3(0, 3, 0), true);
        test.Run(5);
        Near(new Vector3(5, 3, 125), 45, 60);
        test.Run(5);
        Near(new Vector3(10, 0, 150), 90, 40);
        (other.Enabled, hood.BlendSeconds) = (false, 2);
        test.Run(5);
        Near(new Vector3(5, 3, 125), 45, 60);

        void Near(Vector3 place, float yaw, float fieldOfView)
        {
            Assert.InRange(Vector3.Distance(picture.Transform.Position, place), 0, 0.02f);
            Assert.Equal((yaw, fieldOfView), (MathF.Round(picture.Transform.WorldAngles.Y) % 360, MathF.Round(brain.OutputCamera.FieldOfView)));
        }
    }
}

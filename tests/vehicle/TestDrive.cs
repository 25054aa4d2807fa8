using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>A car of the game on an endless plain, and somebody who presses its pedals.</summary>
sealed class TestDrive : IDisposable
{
    readonly TestStage test;

    public TestDrive(string car = "vehicle/saloon", float slope = 0)
    {
        var content = new Content(Kestrum.ContentFolder.Find(), typeof(Quorv_CarController).Assembly);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        test = new TestStage(content);
        SceneObject plain = test.Add("plain");
        plain.Transform.LocalAngles = new Vector3(-slope, 0, 0);
        plain.Add(new BoxCollider { Size = new Vector3(8000, 1, 8000), Surface = content.Asset<Surface>("surfaces/asphalt") });

        SceneObject made = content.Template(car).Spawn();
        made.Transform.SetPose(plain.Transform.PointToWorld(new Vector3(0, 0.55f, 0)), plain.Transform.Rotation);
        Car = made.Get<Quorv_CarController>()!;
        Car.Inputs!.OverrideInputs(Driver);
    }

    public Quorv_CarController Car { get; }
    public Quorv_Inputs Driver { get; } = new() { handbrakeInput = 1 };
    public Stage Stage => test.Stage;

    public void Run(float seconds) => test.Run((int)MathF.Round(seconds / Yard.Step), Yard.Step);

    /// <summary>Tells how many seconds it took.</summary>
    public float RunUntil(Func<bool> isDone, float longest)
    {
        float seconds = 0;
        for (; !isDone() && seconds < longest; seconds += Yard.Step) test.Run(1, Yard.Step);
        return seconds;
    }

    public void Dispose() => test.Dispose();
}

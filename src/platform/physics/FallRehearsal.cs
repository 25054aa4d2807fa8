using System.Numerics;

namespace Kestrum.Platform;

/// <summary>
/// Code that has just begun to run is several times slower than later on, and a heap of loose things is what the engine
/// works hardest for, beside cars. So a small one falls, and a cart drives past it, beside the game. They take
/// their time, because code that is often called is translated better only after a while.
/// </summary>
public static class FallRehearsal
{
    const int Steps = 500, Things = 16, Corners = 40;
    const int Pause = 10; // milliseconds

    public static void Run()
    {
        Thread.CurrentThread.Priority = ThreadPriority.BelowNormal;
        using var stage = new Stage();
        AddGround(stage.Scenes.Active);
        var things = new Body[Things];
        var mesh = new CollisionMesh(PointsAllRound(), [0, 1, 2]);
        for (int i = 0; i < Things; i++)
        {
            SceneObject thing = stage.Scenes.Active.Add("thing");
            thing.Transform.Position = new Vector3(i % 2 * 0.4f, 0.5f + i / 2 * 0.3f, i % 3 * 0.3f);
            thing.Add(new MeshCollider { Mesh = mesh });
            things[i] = thing.Add(new Body());
        }

        AddCart(stage.Scenes.Active);

        for (int i = 0; i < Steps; i++)
        {
            foreach (Body thing in things) thing.Wake();
            stage.RunFrames(1, stage.Clock.StepSeconds);
            Thread.Sleep(Pause);
        }
    }

    /// <summary>Floors are boxes or triangles, and things lie on either.</summary>
    static void AddGround(Scene scene)
    {
        SceneObject floor = scene.Add("floor"), mat = scene.Add("mat");
        floor.Transform.Position = new Vector3(0, -0.5f, 0);
        floor.Add(new BoxCollider { Size = new Vector3(50, 1, 50) });
        mat.Add(new MeshCollider { Mesh = new CollisionMesh([new(-9, 0, -9), new(-9, 0, 9), new(9, 0, 9), new(9, 0, -9)], [0, 1, 2, 0, 2, 3]) });
    }

    static void AddCart(Scene scene)
    {
        SceneObject cart = scene.Add("cart");
        cart.Transform.Position = new Vector3(-20, 0.5f, 0);
        cart.Add(new BoxCollider { Size = new Vector3(2, 0.5f, 4) });
        cart.Add(new Body { Mass = 1000 });
        for (int i = 0; i < 4; i++)
        {
            SceneObject wheel = cart.AddChild("wheel");
            wheel.Transform.LocalPosition = new Vector3(i % 2 * 2 - 1, 0, i / 2 * 3 - 1.5f);
            wheel.Add(new Wheel { MotorTorque = 20 });
        }
    }

    static Vector3[] PointsAllRound()
    {
        var points = new Vector3[Corners];
        for (int i = 0; i < Corners; i++)
        {
            float height = (i + 0.5f) * 2 / Corners - 1, width = MathF.Sqrt(1 - height * height);
            (float sine, float cosine) = MathF.SinCos(i * 2.4f);
            points[i] = new Vector3(0.4f * width * cosine, 0.1f * height, 0.2f * width * sine);
        }
        return points;
    }
}

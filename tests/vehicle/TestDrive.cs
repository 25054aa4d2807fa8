/*
 * Gives driving tests a stage with one large box as ground, a spawned car on it and an input
 * object in place of a human. The constructor builds the stage and links Driver to the car, As may
 * then fit other stats, and Run or RunUntil move time on in steps of Yard.Step. Disposing it
 * disposes the stage.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>A car of the game on an endless plain, and somebody who presses its pedals.</summary>
sealed class TestDrive : IDisposable
{
    readonly TestStage test;

    public TestDrive(string car = "vehicle/saloon", float slope = 0, string ground = "asphalt")
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        test = new TestStage(content);
        SceneObject plain = test.Add("plain");
        plain.Transform.LocalAngles = new Vector3(-slope, 0, 0);
        plain.Add(new BoxCollider { Size = new Vector3(20000, 1, 20000), Surface = content.Asset<Surface>($"surfaces/{ground}") });

        SceneObject made = content.Template(car).Spawn();
        // The pose is taken in the plain's own axes, so the car lies flush with the ground on a
        // slope too.
        made.Transform.SetPose(plain.Transform.PointToWorld(new Vector3(0, 0.55f, 0)), plain.Transform.Rotation);
        Car = made.Get<Quorv_CarController>()!;
        Car.Inputs!.OverrideInputs(Driver);
    }

    public Quorv_CarController Car { get; }
    /// <summary>
    /// The handbrake starts pulled, so the car stays put until a test sets it to 0.
    /// </summary>
    public Quorv_Inputs Driver { get; } = new() { handbrakeInput = 1 };
    public Stage Stage => test.Stage;

    /// <summary>With the engine, gears and grip of this one.</summary>
    public TestDrive As(ECarID id, params ReadOnlySpan<string> packs)
    {
        var stats = new CarStatsService(Stage.Content.Asset<CarStatsDB>(CarStatsDB.File), Stage.Content.Asset<CarsDB>(CarsDB.File), new KitsDataService(new DataService(new SaveFolder("")), new PlayerBonuses()));
        CarStats own = stats.GetCarStats(id);
        List<ModifiersPack> bought = [];
        foreach (string pack in packs) bought.Add(Stage.Content.Asset<CarStatsDB>(CarStatsDB.File).modPacks[pack]);
        // The packs go into the stats before the car is set up with them below; without packs this
        // step is left out.
        if (bought.Count > 0) stats.ApplyModPacks(id, own.stats, bought);
        stats.SetupCarControllerWithStats(Car, own, id, 1);
        return this;
    }

    /// <summary>
    /// Time is rounded to whole steps, so less than half a step runs nothing.
    /// </summary>
    public void Run(float seconds) => test.Run((int)MathF.Round(seconds / Yard.Step), Yard.Step);

    /// <summary>Tells how many seconds it took.</summary>
    public float RunUntil(Func<bool> isDone, float longest)
    {
        float seconds = 0;
        // The condition is asked before each step, so one that already holds costs no time and
        // returns 0. Running out of time is no failure here: the caller has to assert the outcome.
        for (; !isDone() && seconds < longest; seconds += Yard.Step) test.Run(1, Yard.Step);
        return seconds;
    }

    public void Dispose() => test.Dispose();
}

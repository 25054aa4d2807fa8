/*
 * Checks whom the player's keys reach: a second car must ignore the commands for indicators,
 * lights and engine, and the wish to get out must be silent while a screen covers the road or the
 * clock is paused.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class RivalTests
{
    [Fact]
    public void KeysOfThePlayerMoveOnlyHisOwnCar()
    {
        using var drive = new TestDrive();
        Quorv_SceneManager.Instance.RegisterPlayer(drive.Car);
        var rival = drive.Stage.Content.Template("vehicle/saloon").Spawn().Get<Quorv_CarController>()!;
        rival.Transform.Position = new Vector3(6, 0.55f, 0);
        rival.Inputs!.OverrideInputs(new Quorv_Inputs { handbrakeInput = 1 });
        drive.Run(1);
        // The rival may have lights and engine on for reasons of its own, so their state is noted
        // first and what counts is that the keys do not change it.
        bool shone = rival.LightsFlags.highBeamHeadlights | rival.LightsFlags.lowBeamHeadlights, ran = rival.Engine!.engineRunning;

        Quorv_InputManager.Instance.IndicatorLeftlights();
        Quorv_InputManager.Instance.LowBeamHeadlights();
        Quorv_InputManager.Instance.StartEngine();
        drive.Run(2);

        Assert.Equal((false, shone, ran), (rival.LightsFlags.indicatorsLeft, rival.LightsFlags.highBeamHeadlights | rival.LightsFlags.lowBeamHeadlights, rival.Engine.engineRunning));
    }

    [Fact]
    public void KeysForAScreenOverTheRoadDoNotReachTheCar()
    {
        using var drive = new TestDrive();
        Quorv_InputManager keys = Quorv_InputManager.Instance;
        drive.Stage.Input.Hold(Key.F, true);
        drive.Run(Yard.Step);
        Assert.True(keys.WantsOut);
        keys.IsCovered = true;
        Assert.False(keys.WantsOut);
        keys.IsCovered = false;
        // IsCovered was cleared before, so with F still held the pause alone must silence
        // WantsOut.
        drive.Stage.Clock.Pause(this);
        Assert.False(keys.WantsOut);
    }
}

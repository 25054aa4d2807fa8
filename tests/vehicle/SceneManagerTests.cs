/*
 * Drives the shared scene manager through a TestDrive and checks what it registers, how often it
 * raises its vehicle event and whether the dashboard shows. The manager is reached through its
 * static Instance, read once the TestDrive exists. Each check of the count or the dials comes
 * after 0.1 s of simulated time, which gives the manager frames in which to notice the step
 * before.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class SceneManagerTests
{
    [Fact]
    public void TheSceneKnowsItsCarsAndTellsOfEachChangeOnce()
    {
        using TestDrive drive = new();
        Quorv_SceneManager scene = Quorv_SceneManager.Instance;
        int changes = 0;
        void Count() => changes++;
        // The event is static and outlives this test, so the finally block has to take the handler
        // off again.
        Quorv_SceneManager.OnVehicleChanged += Count;
        try
        {
            scene.registerLastVehicleAsPlayer = true;
            var other = drive.Stage.Content.Template("vehicle/saloon").Spawn<Quorv_CarController>()!;
            other.Transform.Position = new Vector3(20, 0.05f, 0);
            Quorv_Events.Event_OnQuorvSpawned(other);
            drive.Run(0.1f);
            Assert.Equal((other, 1), (scene.activePlayerVehicle, changes));
            Assert.Equal([drive.Car, other], scene.allVehicles);

            scene.DeRegisterPlayer();
            Assert.False(other.canControl);
            drive.Run(0.1f);
            scene.RegisterPlayer(other, isControllable: true);
            drive.Run(0.1f);
            Assert.Equal(1, changes); // he only got out and in again

            scene.RegisterPlayer(drive.Car);
            // The player is already back in the first car, so destroying the other shortens the
            // list without adding a third change.
            other.Object.Destroy();
            drive.Run(0.1f);
            Assert.Equal(2, changes);
            Assert.Equal([drive.Car], scene.allVehicles);
        }
        finally
        {
            Quorv_SceneManager.OnVehicleChanged -= Count;
        }
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void TheDialsOfWhoWalksAreHiddenWhereTheSceneWantsIt(bool hides, bool isShown)
    {
        using TestDrive drive = new();
        Quorv_SceneManager scene = Quorv_SceneManager.Instance;
        scene.disableUIWhenNoPlayerVehicle = hides;
        drive.Stage.Content.Template("ui/vehicle/hud").Spawn();
        SceneObject dials = scene.activePlayerCanvas!.dashboard!;

        drive.Run(0.1f);
        Assert.Equal(isShown, dials.Active);
        scene.RegisterPlayer(drive.Car);
        drive.Run(0.1f);
        Assert.True(dials.Active);
    }
}

/*
 * Checks whom the distance monitor tells, and when, while watches end in the middle of a step.
 * Nothing is told on subscribing; the calls come from PhysicsStep, which is driven by hand here.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class DistanceMonitorTests
{
    [Fact]
    public void WhoeverIsToldMayEndHisWatchAndNobodyElseMissesAnything()
    {
        using var test = new TestStage();
        Transform home = test.Stage.Scenes.Active.Add("home").Transform, cat = test.Stage.Scenes.Active.Add("cat").Transform, dog = test.Stage.Scenes.Active.Add("dog").Transform;
        (cat.Position, dog.Position) = (new Vector3(3, 0, 0), new Vector3(0, 0, 8));
        DistanceMonitor monitor = DistanceMonitor.Instance;
        List<string> told = [];
        monitor.Subscribe(cat, home, 5, isNear =>
        {
            told.Add($"cat near {isNear}");
            // The pair is named the other way round than on subscribing and must still be found.
            // Ending it inside its own callback must not make the dog's watch miss its turn.
            monitor.Unsubscribe(home, cat);
        }, ifInside: true);
        monitor.Subscribe(home, cat, 5, _ => told.Add("watched twice"), ifInside: true);
        monitor.Subscribe(cat, dog, 0, _ => told.Add("without a distance"), ifInside: true);
        // At 8 m the dog is outside 5 and is told so in both steps, until it is destroyed.
        monitor.Subscribe(dog, home, 5, isFar => told.Add($"dog far {isFar}"), ifInside: false);

        monitor.PhysicsStep(0.02f);
        monitor.PhysicsStep(0.02f);
        dog.Object.DestroyNow();
        monitor.PhysicsStep(0.02f);

        Assert.Equal(["cat near True", "dog far True", "dog far True"], told);
        Assert.False(monitor.IsSubscribed(dog, home));
    }
}

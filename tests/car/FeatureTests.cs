/*
 * Tries the moving extras of two cars: the soft top of the Jackdaw, which must not close onto a
 * strobe light, and the wing on the trunk of the Shrike. Each test sets the movement off, runs
 * frames until it should be over and reads the scene.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>What only some cars have.</summary>
[Collection(TheWorld.Name)]
public class FeatureTests
{
    [Fact]
    public void TheTopGoesUpUnlessALightSitsInItsWay()
    {
        using var car = new CarInPieces(ECarID.Jackdaw);
        RoofAnimation roof = car.View.roof!;
        SceneObject cloth = car.View.visibleRoot.FindBelow("soft top")!;
        Assert.True(car.View.State.roofOpened);

        StrobeLightView light = car.Rules.Strobes.SpawnStrobe(EStrobeType.Strobe1, default, default)!;
        light.Transform.SetParentAndCopy(car.View.Accessories.strobeLightSocket!.Transform);
        light.Transform.Position = car.View.visibleRoot.Transform.PointToWorld(new Vector3(0, 1.28f, 0));
        car.View.Accessories.AddStrobeView(light);
        roof.ToggleRoof();
        Assert.True(car.View.State.roofOpened);

        car.View.Accessories.RemoveStrobeView(light);
        // The refused call must leave nothing behind, or this one would not close the roof.
        roof.ToggleRoof();
        car.Run(0.5f);
        Assert.Equal((false, true), (car.View.State.roofOpened, cloth.Get<MeshView>()!.Enabled));

        roof.ToggleRoof();
        car.Run(3);
        Assert.Equal((true, false), (car.View.State.roofOpened, cloth.Get<MeshView>()!.Enabled));
    }

    [Fact]
    public void AWingRisesForWhoWantsToSeeIt()
    {
        using var car = new CarInPieces(ECarID.Shrike);
        Transform wing = car.Part("trunk").Object.FindBelow("rising spoiler")!.Transform;

        car.View.spoiler!.AnimateSpoiler();
        car.Run(1);
        Assert.Equal(car.View.spoiler.spoilerMoveDistance, wing.LocalPosition.Y, 0.001f);
        // Nobody calls the wing back: it waits out its delay, and the extra second covers the way
        // down.
        car.Run(car.View.spoiler.delayInterval + 1);
        Assert.Equal(0, wing.LocalPosition.Y, 0.001f);
    }
}

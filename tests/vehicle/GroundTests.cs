/*
 * Checks that the ground material found at a point of the lake bed follows what is painted there,
 * also for a point beyond the map.
 */
using System.Numerics;
using Kestrum.Platform;

namespace Kestrum.Tests;

public class GroundTests
{
    [Theory]
    [InlineData(500, 480, "asphalt")]
    [InlineData(500, 460, "grass")]
    [InlineData(300, 600, "clay")]
    [InlineData(-50, 600, "clay")] // beyond the map
    public void WheelsKnowWhatTheLakeBedIsPaintedWith(float east, float north, string expected)
    {
        using var test = new TestStage(GameContent.Open());
        BoxCollider bed = test.Add("bed").Add(new BoxCollider { Surface = test.Stage.Content.Asset<Surface>("surfaces/lake_bed") });
        GroundMaterialFrictions[] grounds = Quorv_GroundMaterials.Instance.frictions;

        string Found() => grounds[Quorv_SceneManager.Instance.GroundAt(bed, new Vector3(east, 0, north))].groundMaterial.Path;
        // A timeout after 60 s is not an error here: the assert below then fails and shows which
        // surface was found instead.
        SpinWait.SpinUntil(() => Found() == $"surfaces/{expected}", 60_000); // the picture is read beside the game
        Assert.Equal($"surfaces/{expected}", Found());
    }
}

/*
 * Loads the bare Clerk scene and checks that the model alone brings the places, bolts, engine
 * parts, paint slots and hood that the game counts on.
 */
namespace Kestrum.Tests;

[Collection(TheWorld.Name)]
public class ClerkTests
{
    [Fact]
    public void AModelBecomesACarInOneCall()
    {
        using var test = new TestStage(GameContent.Shared);

        CarView car = test.AddClerk();

        // Sorted on both sides: order is free, but a missing or doubled place fails.
        Assert.Equal(GameWorld.Self.carsDb.configs[ECarID.Clerk].configs.Keys.Order(), car.carParts.Select(part => part.PlaceID).Order());
        Assert.Equal(5, car.carParts.OfType<WheelCarPart>().First().ScrewsCount);
        Assert.Equal(11, car.Engine.engineParts.Count);
        Assert.Equal(["paint_color", "paint_inner"], car.bodyRoot!.Get<MeshPainter>()!.data.SelectMany(worn => worn.slots).Distinct().Order());
        Assert.Equal(EDoorType.Hood, car.Doors.hood!.doorType);
        Assert.Empty(test.Log);
    }
}

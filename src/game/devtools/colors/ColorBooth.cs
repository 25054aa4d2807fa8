/*
 * Opens a scene with one order car, spawned by the booth's own spawner and put into its menu
 * state.
 */
namespace Kestrum;

/// <summary>A customer's car to look at, in whatever colors.</summary>
public sealed class ColorBooth : EntryPoint
{
    public CarSpawner spawner = null!;
    public ECarID carId = ECarID.ClerkOrder;

    public CarView? Car { get; private set; }

    protected override async Task Open(CancellationToken token)
    {
        spawner.Init(world);
        world.carSpawner = spawner;
        if (await spawner.SpawnOrderCar(carId, Transform, limitParts: true) is not { } car) return;
        car.EnterState(ECarViewState.Menu);
        // Set last, so the "booth" step waits until the car is ready.
        Car = car;
    }
}

/*
 * Sets up a scene around one finished car in its painting state. Open hands camera and spawner to
 * the world and initializes the spawner before the first ShowCar, which can then be called again
 * for another car.
 */
namespace Kestrum;

/// <summary>Any car of the game, finished, to try vinyls on. The player owns none of it, and nothing is saved.</summary>
public sealed class DecalsTest : EntryPoint
{
    public CarSpawner spawner = null!;
    public MenuCameraController view = null!;
    public ECarID carId = ECarID.Clerk;

    public async Task ShowCar(ECarID wanted)
    {
        carId = wanted;
        CarView? car = await spawner.ChangeCar(CancellationToken.None, wanted, async static car =>
        {
            car.Assembler!.WholeCar.PretendFinished();
            await car.Assembler.InitForAssembling(CancellationToken.None, updateStateProgress: false, hideDetached: true);
        });
        // Without a car the world's main car and the camera's target stay as they were; only carId
        // has changed.
        if (car == null) return;
        world.mainCarView = car;
        car.EnterState(ECarViewState.Menu);
        car.EnterState(ECarViewState.Painting);
        view.target = car.Transform;
    }

    protected override Task Open(CancellationToken token)
    {
        WorldState.Open(EGameMode.Menu);
        world.menuCamController = view;
        world.carSpawner = spawner;
        spawner.Init(world);
        return ShowCar(carId);
    }
}

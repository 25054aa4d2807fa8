namespace Kestrum;

/// <summary>
/// The car in the middle of the garage. The player's own stand there as far as they are built; one that is for sale shows
/// what can become of it.
/// </summary>
public sealed class CarOnShow(GameWorld world, CarSpawner spawner, MenuCameraController camera)
{
    ECarID wanted, shown = ECarID.None;
    bool isOwn;

    /// <summary>Done as soon as the chosen car stands there. Whoever leaves before would find it in the next place.</summary>
    public Task Changing { get; private set; } = Task.CompletedTask;

    /// <summary>Whoever turns on quickly sees only where he stops.</summary>
    public void Show(ECarID carId)
    {
        wanted = carId;
        if (Changing.IsCompleted && !IsRight) Changing = Change();
    }

    bool IsRight => shown == wanted && isOwn == IsOwn(wanted);

    bool IsOwn(ECarID carId) => CarOffers.StateOf(world, carId) == ECarOffer.Yours;

    async Task Change()
    {
        try
        {
            while (!IsRight)
            {
                (shown, isOwn) = (wanted, IsOwn(wanted));
                if (await spawner.ChangeCar(CancellationToken.None, shown, SetUp) is { } car) camera.target = car.Transform;
            }
        }
        catch (Exception exception)
        {
            Clog.LogException(exception);
        }
    }

    async Task SetUp(CarView car)
    {
        world.mainCarView = car;
        if (isOwn) car.Assembler!.FetchLocalData();
        else car.Assembler!.PretendFinished();
        await car.Assembler.InitForAssembling(CancellationToken.None, updateStateProgress: true, hideDetached: true);
        car.EnterState(ECarViewState.Menu);
    }
}

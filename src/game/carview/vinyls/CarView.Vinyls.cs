namespace Kestrum;

/// <summary>Everything that the player has stuck onto the car.</summary>
public sealed partial class CarView
{
    [NotAuthored] public DecalsManager decalsManager => field.IsAlive() ? field : field = Object.Add(new DecalsManager { car = this });

    /// <summary>A car without any costs nothing.</summary>
    public void ShowVinyls()
    {
        if (world.ds.GetData<VinylsSaves>()?.vinylsPerCar.GetValueOrDefault(carId) is { IsEmpty: false } save) Stage.Tasks.Forget(decalsManager.InitDecals(save));
    }
}

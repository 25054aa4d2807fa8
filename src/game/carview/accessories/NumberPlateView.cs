namespace Kestrum;

/// <summary>A number plate in the world.</summary>
public sealed class NumberPlateView : Entity
{
    public PlaceableProp prop = null!;

    [NotAuthored] public AccessorySocket? socket;

    /// <summary>The saved one: what happens to the plate is written into it.</summary>
    [NotAuthored] public CarNumberPlateData? data { get; private set; }

    public void Init(CarNumberPlateData data) => this.data = data;

    public void UnInstall()
    {
        data?.isInstalled = false;
        socket?.SetCurrentPlate(null);
        socket = null;
    }
}

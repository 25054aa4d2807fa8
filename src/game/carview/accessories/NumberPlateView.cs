namespace Kestrum;

/// <summary>A number plate in the world.</summary>
public sealed class NumberPlateView : Entity
{
    /// <summary>The saved one: what happens to the plate is written into it.</summary>
    public CarNumberPlateData? data { get; private set; }

    public void Init(CarNumberPlateData data) => this.data = data;
}

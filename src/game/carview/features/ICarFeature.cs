namespace Kestrum;

/// <summary>Something special that only some cars have. It stands beside the <see cref="CarMaker"/> in the car's scene, and is set up with the car.</summary>
public interface ICarFeature
{
    void Init(CarModel model);
}

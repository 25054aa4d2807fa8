namespace Kestrum;

/// <summary>The needles and lamps before the driver.</summary>
public abstract class CarDials : Component
{
    public abstract void Init(Quorv_CarController car, bool active);
    internal protected abstract void QuorvUpdate(Quorv_CarController car);
}

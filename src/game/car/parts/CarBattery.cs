namespace Kestrum;

/// <summary>Where the clamps of a charger go.</summary>
public sealed class CarBattery : Component
{
    public MainCarPart carPart = null!;
    public Transform clampPlus = null!, clampMinus = null!;

    public void SwitchOutline(bool on)
    {
        if (on) carPart.ForceOutlineOn();
        else carPart.ForceOutlineOff();
    }
}

namespace Kestrum;

/// <summary>Where the clamps of a charger go.</summary>
public sealed class CarBattery : Component
{
    public MainCarPart carPart = null!;
    public Transform clampPlus = null!, clampMinus = null!;

    const int SparksAtOnce = 20;
    const string Sparks = "workshop/props/clamp_sparks";

    [Handed] readonly IWithSounds world = null!;

    Particles? sparks;

    /// <summary>The clamp touches, and there is power on it.</summary>
    public void Spark()
    {
        sparks ??= Stage.Content.Template(Sparks).Spawn<Particles>(clampPlus.Object);
        sparks?.Emit(SparksAtOnce);
        world.asmSounds?.PlayElectricSpark();
    }

    public void SwitchOutline(bool on)
    {
        if (on) carPart.ForceOutlineOn();
        else carPart.ForceOutlineOff();
    }
}

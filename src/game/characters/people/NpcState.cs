namespace Kestrum;

/// <summary>What somebody in town is up to, and what he would say. Nothing of it is saved.</summary>
public sealed partial class NpcState
{
    public NpcFlags Flags;

    /// <summary>Into which he gets, or out of which.</summary>
    public CarView? stagedCar;

    /// <summary>How often he was spoken to; he begins differently each time.</summary>
    public int talks;

    public void StageSitIntoCar(CarView car) => (stagedCar, Flags.StagedToSitInCar) = (car, true);
    public void StageExitFromCar(CarView car) => (stagedCar, Flags.StagedToExitOutOfCar) = (car, true);
}

namespace Kestrum;

/// <summary>What somebody in town is up to, and what he would say. Nothing of it is saved.</summary>
public sealed partial class NpcState
{
    public NpcFlags Flags;

    /// <summary>Into which he gets, or out of which.</summary>
    public CarView? stagedCar;

    public void StageSitIntoCar(CarView car) => (stagedCar, Flags.StagedToSitInCar) = (car, true);
    public void StageExitFromCar(CarView car) => (stagedCar, Flags.StagedToExitOutOfCar) = (car, true);
}

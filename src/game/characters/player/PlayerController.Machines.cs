namespace Kestrum;

public sealed partial class PlayerController
{
    /// <summary>The tank that is meant by what he looks at.</summary>
    internal CarLiquidTank? FindTank(LiquidCanister canister, Entity seen) => seen as CarLiquidTank;

    void AddMachineCommands() { }

    void GrabCanister(LiquidCanister canister)
    {
        state.pouringContext.canister = canister;
        canister.PickUp(holdingPoint);
        SetHeldEntityMain(canister);
    }

    public void StopPouringSequence(bool withDelay)
    {
        (state.pouringContext.isActive, state.pouringContext.isInPouringMode, state.pouringContext.stepIndex) = (false, false, 0);
    }
}

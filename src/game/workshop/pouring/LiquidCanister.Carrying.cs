/*
 * Ties the canister to the player's hands and to the shared pouring context. Taking it up
 * registers it there and may start the steps for its liquid; looking at a fitting tank adds that
 * tank, and the pour command then needs both. Putting it down ends the sequence.
 */
namespace Kestrum;

/// <summary>In the player's hands it leads him to its tank.</summary>
public sealed partial class LiquidCanister : ICarried, ICommanded
{
    [Handed] readonly IWithWorkshop world = null!;

    Pouring Pouring => world.pouring;

    public void TakeUp(PlayerController player)
    {
        Pouring.pouringContext.canister = this;
        PickUp(player.holdingPoint);
        player.Hands.Hold(this, prop);
        player.world.happenings.Tell(What.CanisterTaken, liquidType.ToString());
        // Without an assembler the answer is null, not true, so the message shows then too.
        // Otherwise a full or missing tank starts no steps.
        if (player.assembler?.Upkeep.CanStartPouringSequence(liquidType) != true) PlayerMessages.Say("msg_install_ness_part");
        // Those steps begin on the lift.
        else if (player.car is { } car && !(liquidType == ECarLiquidType.Oil && car.IsOffLift && car.Tanks.IsOilOld()) && car.Tanks.GetTank(liquidType) is { IsFull: false }) Pouring.StartPouringSequence(liquidType);
    }

    public Need? NeededFirst(PlayerController player) =>
        player.car?.Tanks.GetTank(liquidType)?.carPart is { Flags.IsInstalled: false } tank && player.assembler is { } assembler ? assembler.NeededToInstall(tank) ?? assembler.Rules.NeededFor(tank.PlaceID) : null;

    public Entity? GoesTo(PlayerController player) => Pouring.FindNext(this);

    public bool PutDown(PlayerController player)
    {
        CheckWeightAndPutDown();
        player.car?.Tanks.DisableAllLiquidHighlights();
        Pouring.StopPouringSequence();
        return true;
    }

    /// <summary>It pours into the tank of its own liquid, wherever that is recognized.</summary>
    public Fact FactsWith(Entity seen, PlayerController player)
    {
        // A look changes state: past these checks the tank and this canister go into the context,
        // where CanPourNow() reads them.
        if (LeftAmount01() <= 0 || Pouring.FindTank(this, seen) is not { } tank || tank.liquidType != liquidType || tank.IsFull || player.car?.Tanks.ShutLidOver(tank) != null) return Fact.None;
        (Pouring.pouringContext.tank, Pouring.pouringContext.canister) = (tank, this);
        return Fact.TankFits;
    }

    public void Do(ECommand command, PlayerController player)
    {
        // CanPourNow() also demands that BringCanToTank is the current step, so the command does
        // nothing at another one.
        if (command == ECommand.PourLiquidToTank && Pouring.pouringContext.CanPourNow() && player.sm?.GetCurrentState is StateAssembling assembling) assembling.EnterLiquidPouring();
    }
}

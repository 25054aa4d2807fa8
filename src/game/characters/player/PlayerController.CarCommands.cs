namespace Kestrum;

public sealed partial class PlayerController
{
    public void SetAssemblerAndCar(CarAssembler newAssembler)
    {
        if (newAssembler.CarView is not { } view) return;
        (car, assembler, fitHelp) = (view, newAssembler, new FitHelp(newAssembler));
        assembler.UpdateStateAndProgress();
        view.State.isInsideGarage = true;
    }

    void AddCarCommands()
    {
        actionsMap[ECommand.OpenClose] = CommandOpenClose;
        actionsMap[ECommand.CloseFuelCap] = CommandOpenClose;
    }

    void CommandOpenClose()
    {
        if (WorldState.InteractionBlocked || state.entLookAt is not DoorCarPart door) return;
        state.didOpenClose = true;
        door.OpenOrClose();
        if (!door.Flags.isOpen) car?.springs.Push(door.Transform.Position, door.weight);
        assembler?.CheckDriverDoorOpened();
        car?.CheckIfAllSideDoorsClosed();
        car?.CheckTrunkClosed();
    }
}

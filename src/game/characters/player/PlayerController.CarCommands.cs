namespace Kestrum;

public sealed partial class PlayerController
{
    /// <summary>Seconds, until nothing goes through it any more.</summary>
    const float LidOpens = 0.4f;

    public void SetAssemblerAndCar(CarAssembler newAssembler)
    {
        if (newAssembler.CarView is not { } view) return;
        (car, assembler, Building.fitHelp) = (view, newAssembler, new FitHelp(newAssembler));
        assembler.HeldPartWanted -= GivePartAway;
        assembler.HeldPartWanted += GivePartAway;
        view.Engine.KeyTurned = Seat.CommandToggleEngine;
        assembler.Progress.UpdateStateAndProgress();
        view.State.isInsideGarage = true;
    }

    void GivePartAway() => Hands.ForceDropCarPart();

    void AddCarCommands()
    {
        actionsMap[ECommand.OpenClose] = CommandOpenClose;
        actionsMap[ECommand.CloseFuelCap] = CommandOpenClose;
        actionsMap[ECommand.Check] = CommandCheck;
    }

    void CommandOpenClose()
    {
        if (WorldState.InteractionBlocked || state.entLookAt is not MainCarPart { Door: { } door }) return;
        state.didOpenClose = true;
        Vector3 place = (door.VisualCenter ?? door.Transform).Position;
        door.OpenOrClose();
        if (!state.HoldsSomething() && !state.flags.IsInCar)
        {
            if (door.Flags.isOpen || door == car?.Doors.FuelCap) animator?.Pull(place);
            else animator?.Push(place);
        }
        if (!door.Flags.isOpen) car?.springs.Push(door.Transform.Position, door.weight);
        assembler?.Readiness.CheckDriverDoorOpened();
        car?.Doors.CheckIfAllSideDoorsClosed();
        car?.Doors.CheckTrunkClosed();
        if (door is { doorType: EDoorType.Trunk, Flags.isOpen: true } && Hands.HoldsLuggage) StartRoutine(LoadOnceOpen());
    }

    /// <summary>Whoever opens it with his arms full need not ask again, also if he has reached the lid from beside his car.</summary>
    IEnumerator<Wait> LoadOnceOpen()
    {
        yield return Wait.Seconds(LidOpens);
        if (!Hands.HoldsLuggage || car?.trunk is not { } trunk) yield break;
        Steps.Begin(trunk, trunk.NearestOpening(Transform.Position), ECommand.PutIntoTrunk);
        state.forceDefineCommands = true;
    }

    /// <summary>With his whole weight, so that the car nods and what is loose rattles.</summary>
    void CommandCheck()
    {
        if (WorldState.InteractionBlocked || state.entLookAt is not MainCarPart part) return;
        car?.springs.Push(part.Transform.Position, float.MaxValue);
        part.Checked?.Invoke();
    }

    /// <summary>A flap with a funnel in it, or a hood with the hoist below, stays as it is.</summary>
    Need? NeededToMoveDoor() => (state.entLookAt as MainCarPart)?.Door?.doorType switch
    {
        EDoorType.FuelCap when car?.Tanks.HasAnythingInFuelSlot() == true => new Need("msg_empty_fuel_slot"),
        EDoorType.Hood when car != null && world.workplace?.BlocksHood(car) == true => new Need("msg_hoist_hood_obstruct"),
        _ => null,
    };
}

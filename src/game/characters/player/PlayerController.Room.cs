namespace Kestrum;

public sealed partial class PlayerController
{
    void AddRoomCommands()
    {
        actionsMap[ECommand.Crouch] = CommandCrouch;
    }

    void CommandCrouch()
    {
        if (CanUpdateCrouchState()) ToggleCrouch();
    }

    /// <summary>What is possible because of where he stands.</summary>
    void CheckSurroundings()
    {
        if (car == null) return;
        if (state.flags.IsInCar) CheckSeat(car);
        float toCar = Vector2.Distance(new Vector2(Transform.Position.X, Transform.Position.Z), new Vector2(car.Transform.Position.X, car.Transform.Position.Z));
        bool could = state.flags.CanEnterCar;
        state.flags.CanEnterCar = toCar < DistanceToCar && !state.flags.IsInCar && !state.HoldsSomething() && car.State is { hasDriverSeat: true, driverDoorOpen: true };
        state.forceDefineCommands |= could != state.flags.CanEnterCar;
    }

    /// <summary>The key and the way out come and go with the engine and the speed.</summary>
    void CheckSeat(CarView view)
    {
        CheckStartEngine();
        state.forceDefineCommands |= state.flags.isDriver && view.State.engineRunning == (state.mainCommand == ECommand.ToggleEngine) || view.State.highSpeedToExit == (state.otherCommand == ECommand.ExitCar);
    }
}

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
        float toCar = Vector2.Distance(new Vector2(Transform.Position.X, Transform.Position.Z), new Vector2(car.Transform.Position.X, car.Transform.Position.Z));
        bool could = state.flags.CanEnterCar;
        state.flags.CanEnterCar = toCar < DistanceToCar && !state.flags.IsInCar && !state.HoldsSomething() && car.State is { hasDriverSeat: true, driverDoorOpen: true };
        state.forceDefineCommands |= could != state.flags.CanEnterCar;
    }
}

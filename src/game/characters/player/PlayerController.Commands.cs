namespace Kestrum;

public sealed partial class PlayerController
{
    readonly Dictionary<ECommand, Action> actionsMap = new(64);

    public void OnMainCommandInput() => QueueCommand(state.mainCommand);
    public void OnAltCommandInput() => QueueCommand(state.otherCommand);

    /// <summary>Runs once all else of this frame is done.</summary>
    public void QueueCommand(ECommand command)
    {
        state.currentQueueCommand = command;
        WorldState.PlayerGaveInputThisFrame = true;
    }

    public void ExecuteCommand(ECommand command)
    {
        state.forceDefineCommands = true;
        if (actionsMap.TryGetValue(command, out Action? act)) act();
    }

    // Each subject brings its own commands.
    void AddCommandsToMap()
    {
        AddHandCommands();
        AddBuildingCommands();
        AddCarCommands();
        AddMachineCommands();
        AddRoomCommands();
        AddDrivingCommands();
    }

    bool ShallDefineCommands() => state.lookAtDirty || state.heldItemDirty || state.lookDistanceDirty || state.forceDefineCommands;

    void DefineCommands()
    {
        CommandFacts facts = CommandFacts.Of(this);
        CommandRule rule = state.flags.IsInCar ? CommandTable.ForSeated(facts.LookedAt, facts.Facts)
            : facts.Held != EntityType.None ? CommandTable.ForHolding(facts.Held, facts.LookedAt, facts.Facts)
            : CommandTable.ForEmptyHands(facts.LookedAt, facts.Facts);
        if (state.flags.IsInCar) rule = WithDriving(rule);
        if (state.flags.CanEnterCar && rule.Other == ECommand.None) rule = rule with { Other = ECommand.SitIntoCar };
        if (rule.StopsTool) ExecuteCommand(ECommand.StopPaintSurface);

        state.commandsDirty |= facts.Kind != state.lookAtDoorType || rule.Main != state.mainCommand || rule.Other != state.otherCommand;
        (state.lookAtDoorType, state.mainCommand, state.otherCommand) = (facts.Kind, rule.Main, rule.Other);
    }

    /// <summary>The key is in reach, wherever he looks, and so is the way out while the car stands.</summary>
    CommandRule WithDriving(CommandRule rule)
    {
        if (car is not { } view) return rule;
        if (view.State.engineRunning) return rule;
        if (rule.Main == ECommand.None && state.flags.isDriver) rule = rule with { Main = ECommand.ToggleEngine };
        return rule.Other == ECommand.None ? rule with { Other = ECommand.ExitCar } : rule;
    }
}

namespace Kestrum;

public sealed partial class PlayerController
{
    double refusedUntil;

    /// <summary>Why the command would be refused at this moment; null when it does what its button says. One rule for the button and for the press.</summary>
    internal Need? NeededFor(ECommand command) => command switch
    {
        ECommand.None or ECommand.Grab => null,
        ECommand.Drop => (state.entHeldMain as ICarried)?.NeededToPutDown(this),
        ECommand.Use when state.IsHolding(out Fitting? fitting) => car is { } view ? fitting.NeededFor(view, state) : null,
        ECommand.Use => state.HoldsSomething() ? null : (state.entLookAt as Usable)?.NeededFor(this),
        ECommand.Install => Building.NeededToFit(),
        ECommand.Uninstall => Building.NeededToRemove(),
        ECommand.EnterScrewing => Building.NeededToTighten(),
        ECommand.OpenClose or ECommand.CloseFuelCap => NeededToMoveDoor(),
        ECommand.PutIntoTrunk => NeededToLoadTrunk(),
        ECommand.ToggleEngine => Seat.NeededToStart(),
        _ => (state.entHeldMain as ICommanded ?? state.entLookAt as ICommanded)?.NeededFor(command, this),
    };

    internal void Refuse(ECommand command, Need need)
    {
        if (command is ECommand.Uninstall or ECommand.EnterScrewing && state.entLookAt is MainCarPart part && Building.fitHelp?.OnCovered(part) == true) return;
        if (command == ECommand.Use && !state.HoldsSomething()) (state.entLookAt as Usable)?.OnRefused();
        if (command == ECommand.Install && state.HeldPart is { Flags: { isWheel: true, isBalanced: false } }) world.workplace?.ShowWhereToBalance();
        // It stands below the dot already.
        if (!state.flags.IsInCar && command == state.mainCommand && need == state.mainNeed)
        {
            state.wasRefused = true;
            return;
        }
        PlayerMessages.Self?.ClearQueueAndView();
        PlayerMessages.Self?.Print(new PrintMsgArgs(need.Words, SecondsToRead, 0));
        refusedUntil = Stage.Clock.RealSeconds + SecondsToRead;
    }

    /// <summary>Whoever goes on has understood it, and perhaps done it.</summary>
    void ForgetRefusal()
    {
        if (Stage.Clock.RealSeconds < refusedUntil) PlayerMessages.Self?.EndHelp();
        refusedUntil = 0;
    }
}

namespace Kestrum;

/// <summary>Calls Benno to the car: for a hand, or for all of it when the player has that coming.</summary>
public sealed class AutoAssembleBtnUI : HelpButton
{
    const float SecondsBetweenLooks = 0.5f;

    /// <summary>An evening is dear, and the same key calls him for nothing.</summary>
    [Authored] LeaveQuestion question = null!;

    float sinceLook;
    bool hasLittleWork;

    public override void EveryFrame(float seconds)
    {
        sinceLook += seconds;
        if (sinceLook > SecondsBetweenLooks) (sinceLook, hasLittleWork) = (0, Hints?.Benno is { HasLittleWork: true });
        base.EveryFrame(seconds);
    }

    /// <summary>A hand costs nothing, so there is nothing to count.</summary>
    protected override int Count => Hints!.HasWholeCar && !Hints.IsInfiniteAssemble ? Hints.AutoAssemblePoints : -1;
    protected override bool HasHelper => Hints!.HasWholeCar || Hints.CanCallBenno;
    protected override string? OtherWord => Hints!.HasWholeCar ? "help_whole_car" : hasLittleWork ? "help_assemble_one" : null;
    protected override string? BusyWord => HasTea ? "help_tea" : !Hints!.HasWholeCar && !Hints.CanCallBenno && Hints.Benno != null ? "help_at_work" : null;
    protected override float Wait => HasTea ? Hints!.Benno!.TeaSecondsLeft : 0;
    protected override float Running => Hints!.IsAssembling ? 1 : HasTea ? Hints.Benno!.TeaLeft : 0;

    bool HasTea => !Hints!.HasWholeCar && Hints.Benno is { HasTea: true, IsWorking: false };

    protected override bool IsForPress => Hints!.Benno is { Twins.Offered: not null };

    /// <summary>As for the one part that he offers to fit. Only a whole car is too much for a slip of a finger.</summary>
    protected override bool AnswersToPress => !Hints!.HasWholeCar;

    protected override void Use()
    {
        if (!Hints!.HasWholeCar) Hints.CallBenno();
        else if (Hints.IsInfiniteAssemble) Hints.TryUseAutoAssemble();
        else if (Hints.CanUseAutoAssemble()) question.Ask(() => Hints.TryUseAutoAssemble());
    }
}

namespace Kestrum;

/// <summary>Calls Benno to the car: for a hand, or for all of it when the player has that coming.</summary>
public sealed class AutoAssembleBtnUI : HelpButton
{
    /// <summary>A hand costs nothing, so there is nothing to count.</summary>
    protected override int Count => IsForWholeCar && !Hints!.IsInfiniteAssemble ? Hints.AutoAssemblePoints : -1;
    protected override bool HasHelper => IsForWholeCar || Hints!.CanCallBenno;
    protected override string? OtherWord => IsForWholeCar ? "help_whole_car" : null;
    protected override string? BusyWord => HasTea ? "help_tea" : !IsForWholeCar && !Hints!.CanCallBenno && Hints.Benno != null ? "help_at_work" : null;
    protected override float Wait => HasTea ? Hints!.Benno!.TeaSecondsLeft : 0;
    protected override float Running => Hints!.IsAssembling ? 1 : HasTea ? Hints.Benno!.TeaLeft : 0;

    bool IsForWholeCar => Hints!.IsInfiniteAssemble || Hints.AutoAssemblePoints > 0;
    bool HasTea => !IsForWholeCar && Hints!.Benno is { HasTea: true, IsAtRest: true };

    protected override bool IsForPress => Hints!.Benno is { Twins.Offered: not null };

    protected override void Use()
    {
        if (IsForWholeCar) Hints!.TryUseAutoAssemble();
        else Hints!.CallBenno();
    }
}

namespace Kestrum;

/// <summary>Calls Benno to the car: for a hand, or for all of it when the player has that coming.</summary>
public sealed class AutoAssembleBtnUI : HelpButton
{
    protected override int Count => Hints!.IsInfiniteAssemble ? -1 : Hints.AutoAssemblePoints;
    protected override bool HasHelper => Count != 0 || Hints!.CanCallBenno;
    protected override string? OtherWord => Count != 0 ? "auto_assemble" : HasTea ? "help_tea" : null;
    protected override float Running => Hints!.IsAssembling ? 1 : HasTea ? Hints.Benno!.TeaLeft : 0;

    bool HasTea => Count == 0 && Hints!.Benno is { HasTea: true };

    protected override void Use()
    {
        if (Count == 0) Hints!.CallBenno();
        else Hints!.TryUseAutoAssemble();
    }
}

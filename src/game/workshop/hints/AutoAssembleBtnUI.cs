namespace Kestrum;

/// <summary>Calls for the whole car to fly together.</summary>
public sealed class AutoAssembleBtnUI : HelpButton
{
    protected override int Count => Hints!.IsInfiniteAssemble ? -1 : Hints.AutoAssemblePoints;
    protected override float Running => Hints!.IsAssembling ? 1 : 0;

    protected override void Use()
    {
        if (Count == 0) Hints!.AskSponsorForParts();
        else Hints!.TryUseAutoAssemble();
    }
}

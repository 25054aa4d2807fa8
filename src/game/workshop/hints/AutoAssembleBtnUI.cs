namespace Kestrum;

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

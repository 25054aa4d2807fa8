namespace Kestrum;

/// <summary>Calls for a hint.</summary>
public sealed class HintsBtnUI : HelpButton
{
    protected override int Count => Hints!.IsInfiniteAssemble ? -1 : Hints.HintPoints;
    protected override float Running => Hints!.IsHintActive ? 1 - Hints.HintTimeProgress : 0;

    protected override void Use()
    {
        if (Hints!.IsHintActive) return;
        if (Count == 0) Hints.AskForMore();
        else Hints.UseHint();
    }
}

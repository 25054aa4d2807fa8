namespace Kestrum;

/// <summary>Calls for a hint. Whoever only wants to know what comes next pays nothing for it.</summary>
public sealed class HintsBtnUI : HelpButton
{
    protected override int Count => Hints!.IsInfiniteAssemble ? -1 : Hints.HintPoints;
    protected override float Running => Hints!.IsHintActive ? 1 - Hints.HintTimeProgress : 0;

    /// <summary>Nobody misses what has always pointed the way, and knows how to have it back.</summary>
    public override void EveryFrame(float seconds)
    {
        base.EveryFrame(seconds);
        if (Hints is { Guide.IsQuiet: true }) Hints.TellOfOwnWay(Shown);
    }

    protected override void Use()
    {
        if (Hints!.Guide is { IsQuiet: true } guide)
        {
            guide.Ask();
            return;
        }
        if (Hints.IsHintActive) return;
        if (Count == 0) Hints.AskForMore();
        else Hints.UseHint();
    }
}

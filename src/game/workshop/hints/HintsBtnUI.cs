namespace Kestrum;

/// <summary>Calls for a hint. Whoever finds his way by himself is shown that, too; with no hint left he pays nothing for it.</summary>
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
        bool finds = Hints!.Guide is { IsQuiet: true };
        if (finds) Hints.Guide!.Ask();
        if (Hints.IsHintActive) return;
        if (Count == 0 && !finds) Hints.AskForMore();
        else Hints.UseHint();
    }
}

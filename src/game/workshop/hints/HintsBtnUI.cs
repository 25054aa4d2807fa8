namespace Kestrum;

/// <summary>Calls for a hint.</summary>
public sealed class HintsBtnUI : HelpButton
{
    const string About = "tip_hints";
    const float SecondsToRead = 5;

    /// <summary>For whoever has just earned some, and never heard what they are for.</summary>
    public void Explain(List<string> heard)
    {
        if (heard.Contains(About)) return;
        heard.Add(About);
        PlayerMessages.Self?.Print(new PrintMsgArgs(KeyName == "" ? RLM.Translate(About) : $"{KeyName}: {RLM.Translate(About)}", SecondsToRead, 1));
    }

    protected override int Count => Hints!.IsInfiniteAssemble ? -1 : Hints.HintPoints;
    protected override float Running => Hints!.IsHintActive ? 1 - Hints.HintTimeProgress : 0;

    protected override void Use()
    {
        if (Hints!.IsHintActive) return;
        if (Count == 0) Hints.AskSponsorForHint();
        else Hints.UseHint();
    }
}

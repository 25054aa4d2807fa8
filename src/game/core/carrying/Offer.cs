namespace Kestrum;

/// <summary>What a button does with a thing, as the player reads it.</summary>
[Authored]
public sealed class Offer
{
    /// <summary>The key of its text, such as "command_pull_lever".</summary>
    public string word = "";
    public Sprite icon = null!;

    internal static void Check(Complaints complaints, string field, Offer? offer)
    {
        if (offer != null) RLM.CheckText(complaints, field, offer.word);
    }
}

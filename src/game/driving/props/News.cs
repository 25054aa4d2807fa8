namespace Kestrum;

/// <summary>Tells the player something, at the wheel or on foot.</summary>
static class News
{
    public static void Tell(string key) => TellText(RLM.Translate(key));

    public static void TellText(string text)
    {
        if (GameWorld.Self.player is { state.flags.IsInCar: true }) Quorv_Events.Event_OnQuorvUIInformer(text);
        else PlayerMessages.Self?.Print(new PrintMsgArgs(text, 2.5f, 1));
    }
}

/*
 * Use starts a routine that plays the knocks where the player's look hit the door, waits, and
 * prints one spoken line from Words.
 */
namespace Kestrum;

/// <summary>A shop that is shut. Whoever knocks is answered from inside.</summary>
public sealed class ShopFront : Usable
{
    const int Knocks = 3;
    const float BetweenKnocks = 0.17f, UntilAnswer = 0.6f, SecondsToRead = 3.5f;

    /// <summary>The keys of texts, one each time.</summary>
    [NotAuthored] public string[] Words { get; set; } = [];

    [NotAuthored] public SoundID? Knock { get; set; }

    [Handed] readonly IWithSaves saves = null!;

    Routine? answering;

    public override void Use(PlayerController player)
    {
        // Knocking again drops the answer still pending, so impatience brings one reply, not
        // several.
        answering?.Stop();
        answering = StartRoutine(Answer(player.state.LastObjectRaycastHit.Point));
    }

    IEnumerator<Wait> Answer(Vector3 door)
    {
        for (int i = 0; i < Knocks; i++)
        {
            SoundManager.Inst?.PlayAt(Knock, door);
            yield return Wait.Seconds(BetweenKnocks);
        }
        // Adds to the wait after the last knock, so the answer comes 0.77 seconds after it.
        yield return Wait.Seconds(UntilAnswer);
        PlayerMessages.Self?.ClearQueueAndView();
        // Next prefers words not heard yet, then those heard longest ago, across all shops.
        PlayerMessages.Self?.Print(new PrintMsgArgs(RLM.Translate(saves.ds.GetOrLoad<HeardInTown>().Next(Words)), SecondsToRead, 1) { isSpoken = true });
    }
}

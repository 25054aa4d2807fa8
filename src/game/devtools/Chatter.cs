/*
 * Has the Face on its object say the same text over and over, from the first frame on.
 */
namespace Kestrum;

/// <summary>Talks without end, for looking at lips.</summary>
[Needs<Face>]
public sealed class Chatter : Component, IEveryFrame
{
    public string text = "I have been waiting for this lake. It was here when I left, and it is early for a lake to be late. ";

    float silence;

    public void EveryFrame(float seconds)
    {
        silence -= seconds;
        if (silence > 0) return;
        Object.Get<Face>()!.Say(text);
        // The time the letters take, and one second of pause.
        silence = text.Length / Lips.LettersPerSecond + 1;
    }
}

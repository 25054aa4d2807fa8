namespace Kestrum;

/// <summary>A wish that pays extra: what it was, whether it came true, and what it brought.</summary>
public sealed class RaceFinishLine : Component
{
    public Image mark = null!;
    public Label what = null!, money = null!;
    public Sprite done = null!, missed = null!;
    public Color good, bad, faint, plain;

    public void Show(IRaceChallenge challenge)
    {
        Object.Active = true;
        bool isDone = challenge.IsCompleted();
        (mark.Sprite, mark.Color) = isDone ? (done, good) : (missed, bad);
        (what.Text, what.Color) = (challenge.ResultAsStr(), isDone ? plain : faint);
        (money.Text, money.Color) = (isDone ? $"+{challenge.GetReward().money.ToString("N0", RLM.Culture)}" : "0", isDone ? good : faint);
    }
}

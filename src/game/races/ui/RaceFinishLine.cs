namespace Kestrum;

/// <summary>A wish that pays extra: what it was, whether it came true, and what it brought.</summary>
public sealed class RaceFinishLine : Component
{
    const float Comes = 0.25f;

    public Image mark = null!;
    public Label what = null!, money = null!;
    public Sprite done = null!, missed = null!;
    public Color good, bad, faint, plain;
    public CanvasGroup group = null!;

    /// <summary>Its place is kept, but nothing is told yet.</summary>
    public void Wait() => (Object.Active, group.Alpha) = (true, 0);

    public void Show(IRaceChallenge challenge)
    {
        group.FadeTo(1, Comes);
        mark.Transform.PunchScale(new Vector3(0.5f), 2 * Comes);
        bool isDone = challenge.IsCompleted();
        (mark.Sprite, mark.Color) = isDone ? (done, good) : (missed, bad);
        (what.Text, what.Color) = (challenge.ResultAsStr(), isDone ? plain : faint);
        (money.Text, money.Color) = (isDone ? challenge.PayAsStr() : "0", isDone ? good : faint);
    }
}

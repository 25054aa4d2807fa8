namespace Kestrum;

/// <summary>A wish that pays extra: what it was, whether it came true, and what it brought.</summary>
public sealed class RaceFinishLine : Component
{
    const float Comes = 0.25f, Untold = 0.35f;

    public Image mark = null!;
    public Label what = null!, money = null!;
    public Sprite done = null!, missed = null!;
    public Color good, bad, faint, plain;
    public CanvasGroup group = null!;

    /// <summary>What it was stands there, but not yet how it ended.</summary>
    public void Wait(IRaceChallenge challenge)
    {
        (Object.Active, group.Alpha, mark.Enabled) = (true, Untold, false);
        (what.Text, money.Text) = (challenge.ResultAsStr(), "");
    }

    public void Show(IRaceChallenge challenge)
    {
        group.FadeTo(1, Comes);
        mark.Transform.PunchScale(new Vector3(0.5f), 2 * Comes);
        mark.Enabled = true;
        bool isDone = challenge.IsCompleted();
        (mark.Sprite, mark.Color) = isDone ? (done, good) : (missed, bad);
        (what.Text, what.Color) = (challenge.ResultAsStr(), isDone ? plain : faint);
        (money.Text, money.Color) = (isDone ? challenge.PayAsStr() : "0", isDone ? good : faint);
    }
}

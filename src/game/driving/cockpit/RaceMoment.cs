namespace Kestrum;

/// <summary>A few large words in the middle of the picture, for what one remembers of a race: they come with a jump, stay, and fade.</summary>
public sealed class RaceMoment : Component
{
    const float Comes = 0.22f, Goes = 0.5f, From = 1.7f;

    public Label big = null!, small = null!;
    public CanvasGroup group = null!;

    Routine? showing;

    /// <summary>Somebody has read it and wants to go on. Whoever still steers does not mean it.</summary>
    public static bool IsSkipped
    {
        get
        {
            foreach (Key key in (ReadOnlySpan<Key>)[Key.Enter, Key.Escape, Key.LeftButton, Key.South])
                if (Stage.Current.Input.WasPressed(key))
                    return true;
            return false;
        }
    }

    public void Show(string title, string below = "", float stays = 1.8f)
    {
        (big.Text, small.Text, small.Object.Active) = (title, below, below != "");
        Object.Active = true;
        showing?.Stop();
        showing = StartRoutine(ComeAndGo(stays));
    }

    IEnumerator<Wait> ComeAndGo(float stays)
    {
        for (float time = 0; time < Comes + stays + Goes; time += Stage.Clock.FrameSeconds)
        {
            float come = MathF.Min(time / Comes, 1);
            group.Alpha = MathF.Min(come, Math.Clamp((Comes + stays + Goes - time) / Goes, 0, 1));
            big.Transform.LocalScale = new Vector3(float.Lerp(From, 1, Ease.OutCubic.At(come)));
            yield return Wait.Frame;
        }
        Object.Active = false;
    }
}

/*
 * Hangs a panel over a point and shows a wait as a filling bar and a countdown: Show places it,
 * SetTime updates it, Hide removes it.
 */
namespace Kestrum;

/// <summary>Hangs over something that takes its time, and tells how long.</summary>
public sealed class ChargeGauge : Component
{
    const float Above = 0.35f;

    public SceneObject panel = null!;
    public Image fill = null!;
    public Label time = null!;

    int shownSeconds = -1;

    public void Show(Transform over)
    {
        panel.Transform.Position = over.Position + Vector3.UnitY * Above;
        panel.Active = true;
    }

    public void Hide() => panel.Active = false;

    public void SetTime(float timeLeft, float duration)
    {
        fill.Fill = 1 - timeLeft / duration;
        int seconds = (int)timeLeft;
        // The text changes once a second; -1 lets the first 0 through too.
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        time.Text = UIUtils.TimeToStr(seconds);
    }
}

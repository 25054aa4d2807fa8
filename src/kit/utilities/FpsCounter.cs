/*
 * Adds up frames and real seconds side by side; once updatePeriod is reached, it writes their
 * quotient and starts both again.
 */
namespace Kestrum;

/// <summary>Shows how many frames a second are drawn.</summary>
public sealed class FpsCounter : Component, IEveryFrame
{
    [Authored] Label text = null!;
    [Authored] float updatePeriod = 1;
    [Authored] string preText = "<size=20>FPS</size>";

    float elapsed;
    int framesCount;

    public void Begin()
    {
        Enabled = true;
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

    void IEveryFrame.EveryFrame(float seconds)
    {
        elapsed += Stage.Clock.RealFrameSeconds;
        framesCount++;
        if (elapsed < updatePeriod) return;

        // Dividing by the time really elapsed keeps a late update right: 90 frames in 1.5 seconds
        // show 60.
        text.Text = $"{preText}{(int)(framesCount / elapsed)}";
        (elapsed, framesCount) = (0, 0);
    }
}

/*
 * Starts a whole set of animations together in Play, once on each enabling and again on each press
 * of the replay button. Between plays, EveryFrame lets the pointer drag the wheel round while the
 * grip is held.
 */
namespace Kestrum;

/// <summary>The moves that screens are animated with.</summary>
public sealed class MotionPage : Component, IEveryFrame
{
    [Authored] MyButton replay = null!;
    [Authored] SlideAnimator panels = null!;
    [Authored] UIPage2 rows = null!;
    [Authored] PopAnimator rewards = null!;
    [Authored] FadeAnimator faces = null!;
    [Authored] FadePopAnimator flash = null!;
    [Authored] ImageBlinkAnimation blink = null!;
    [Authored] FlickHighlight flick = null!;
    [Authored] HealthDisplayBar bar = null!;
    [Authored] SpinWheel wheel = null!;
    [Authored] MenuTouchField grip = null!;
    [Authored] UICellFadeInPlace cell = null!;
    [Authored] ScaleEffect jump = null!;
    [Authored] LayoutSwitcher layouts = null!;
    [Authored] FadeBlindsEffect blinds = null!;
    [Authored] TutorialHand hand = null!;

    int turns;

    protected override void OnStarted() => replay.AddMainCallback(Play);
    protected override void OnEnabled() => Play();

    // The wheel stays under the hand that turns it.
    void IEveryFrame.EveryFrame(float seconds)
    {
        if (!grip.Pressed) return;
        Vector2 arm = grip.PointerOld - grip.Rect.OnScreen.Center, way = grip.TouchDist;
        // The cross product over the squared arm is the turn in radians, near enough for small
        // moves: an arm of (100, 0) and a move of (0, 5) give 0.05, about 2.9 degrees. The floor
        // of 1 prevents a division by zero at the center.
        float turn = (arm.X * way.Y - arm.Y * way.X) / Math.Max(arm.LengthSquared(), 1);
        wheel.SetAngle(wheel.GetAngle() + turn * (180 / MathF.PI));
    }

    void Play()
    {
        panels.SlideIn(null);
        Stage.Tasks.Forget(rows.AnimateIn());
        rewards.ZeroAndPlay(null);
        faces.FadeIn(null);
        flash.Animate();
        blink.Blink();
        flick.Flick();
        // Full first, so the bar has something to fall from.
        bar.SetHealth(1);
        bar.UpdateHealth(0.4f);
        bar.Flick();
        cell.FadeIn();
        jump.Play();
        layouts.SetNextLayout();
        blinds.Open();
        // Successive plays ask for 0 to 5, then 0 again.
        wheel.SpinToIndex(turns++ % 6, null, null);
        hand.LoopClickingTracking(replay.Object.Get<Rect>()!, Vector2.Zero, 0.6f);
    }
}

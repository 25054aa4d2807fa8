/*
 * Follows the pointer each frame while it is down, shrinking the hand on the press and growing it
 * back on release, then hides it after a delay.
 */
namespace Kestrum;

/// <summary>A hand under the player's finger or mouse, as long as it presses; for films of the game.</summary>
public sealed class TouchScreenHand : CanvasComponent, IEveryFrame
{
    [Authored] float scaleDown = 0.9f;
    [Authored] float scaleTime = 0.2f;
    [Authored] float hideDelay = 0.2f;
    [Authored] Rect hand = null!;

    bool isDown;
    float sinceRelease;

    protected override void OnStarted()
    {
        (hand.AnchorMin, hand.AnchorMax, hand.KeepsPlace) = (Vector2.Zero, Vector2.Zero, true);
        hand.Object.Active = false;
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        Pointer pointer = Stage.Interface.Pointers.Mouse;
        if (pointer.IsDown)
        {
            // Only on the first frame of a press, or the tween would begin anew each frame.
            if (!isDown) Scale(scaleDown);
            hand.Object.Active = isDown = true;
            // Pointer pixels become canvas units, counted from the corner where OnStarted put the
            // anchors.
            hand.Position = pointer.Position / Rect.Canvas!.Scale;
            sinceRelease = 0;
            return;
        }
        if (isDown) Scale(1);
        isDown = false;
        sinceRelease += seconds;
        if (sinceRelease >= hideDelay && hand.Object.Active) hand.Object.Active = false;
    }

    void Scale(float size)
    {
        // After a quick tap the shrinking may still run, and would pull against the growing.
        Stage.Tweens.Kill(hand.Object);
        hand.Transform.ScaleTo(new Vector3(size), scaleTime);
    }
}

/*
 * Compares each pointer press with the one before and raises OnDoubleTap when both have the same
 * pointer id and lie at most MostBetween apart.
 */
namespace Kestrum;

/// <summary>Hears two presses in quick succession.</summary>
public sealed class DoubleTapButton : ProperButton
{
    const double MostBetween = 0.25;

    int lastPointerIndex = -1;
    double lastDownTime;

    /// <summary>Where on the screen it was.</summary>
    public event Action<Vector3>? OnDoubleTap;

    protected override void Press(Pointer? pointer)
    {
        base.Press(pointer);
        if (pointer == null) return;

        double previous = lastDownTime;
        lastDownTime = Stage.Clock.Seconds;
        bool isSame = pointer.Id == lastPointerIndex;
        lastPointerIndex = pointer.Id;
        // The second press is stored too, so three quick taps raise this twice.
        if (isSame && lastDownTime - previous <= MostBetween) OnDoubleTap?.Invoke(new Vector3(pointer.Position, 0));
    }
}

namespace Kestrum;

/// <summary>A pedal or button for a finger. Like a foot, it takes a moment to get all the way down.</summary>
public sealed class Quorv_UIController : CanvasComponent, IPointerDown, IPointerUp, IEveryFrame
{
    /// <summary>How fast it goes down and comes back, in shares a second.</summary>
    public float sensitivity = 5, gravity = 5;

    bool isPressing;

    /// <summary>0 to 1.</summary>
    [NotAuthored] public float input { get; private set; }

    void IPointerDown.PointerDown(Pointer pointer) => Press(true);
    void IPointerUp.PointerUp(Pointer pointer) => Press(false);

    public void EveryFrame(float seconds) => input = Math.Clamp(input + (isPressing ? sensitivity : -gravity) * seconds, 0, 1);

    protected override void OnDisabled()
    {
        base.OnDisabled();
        (isPressing, input) = (false, 0);
    }

    void Press(bool down) => isPressing = down;
}

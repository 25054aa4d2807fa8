namespace Kestrum;

/// <summary>An area that tells how far the pointer that holds it has gone in each frame, to move something by hand.</summary>
public sealed class MenuTouchField : CanvasComponent, IPointerDown, IPointerUp, IEveryFrame
{
    Pointer? holder;

    public Signal pointerDownEvent = new(), pointerUpEvent = new();

    // Before those who read it, or the last move of a short drag would be lost.
    public override int FrameOrder => -1;

    public bool Pressed => holder != null;

    /// <summary>In pixels of the screen.</summary>
    [NotAuthored] public Vector2 TouchDist { get; private set; }

    /// <summary>Where it was at last.</summary>
    [NotAuthored] public Vector2 PointerOld { get; private set; }

    void IPointerDown.PointerDown(Pointer pointer)
    {
        (holder, PointerOld, TouchDist) = (pointer, pointer.Position, Vector2.Zero);
        pointerDownEvent.Send();
    }

    void IPointerUp.PointerUp(Pointer pointer)
    {
        if (pointer != holder) return;
        Release();
        pointerUpEvent.Send();
    }

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (holder == null) return;
        TouchDist = holder.Position - PointerOld;
        PointerOld = holder.Position;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Release();
    }

    void Release() => (holder, TouchDist) = (null, Vector2.Zero);
}

namespace Kestrum;

/// <summary>An invisible area that hears presses, drags, double taps and zooming: by two fingers, or by the wheel while the mouse is over it.</summary>
public class TouchHandler : CanvasComponent, IPointerDown, IPointerUp, IPointerDrag, IPointerWheel, IEveryFrame
{
    public const float DoubleTapTime = 0.3f;
    const float ZoomOfWheelStep = 10;

    readonly Pinch pinch = new();
    double lastDownTime = double.NegativeInfinity;
    int lastPointerIndex = -1;
    bool isDragging;
    Vector2 way;

    public event Action<Pointer>? OnDown, OnUp;

    /// <summary>In each frame while it is dragged; <see cref="DragDelta"/> has the way.</summary>
    public event Action? OnDelta;

    /// <summary>Where on the screen it was.</summary>
    public event Action<Vector3>? OnDoubleTap;

    /// <summary>Wheel steps, or how many pixels the fingers have gone apart since they came down.</summary>
    public event Action<float>? OnZoom;

    [NotAuthored] public Pointer? currentDragEventData { get; private set; }

    /// <summary>All of the way since the last frame, however often the mouse reported.</summary>
    [NotAuthored] public Vector2 DragDelta { get; private set; }

    /// <summary>Once the press has moved.</summary>
    public bool IsDown() => isDragging;

    public virtual void PointerDown(Pointer pointer)
    {
        pinch.End();
        OnDown?.Invoke(pointer);

        double previous = lastDownTime;
        lastDownTime = Stage.Clock.Seconds;
        if (pointer.Id != lastPointerIndex && Pinch.FingersDown(Stage.Interface.Pointers) > 1) lastPointerIndex = pointer.Id;
        else if (lastDownTime - previous <= DoubleTapTime) OnDoubleTap?.Invoke(new Vector3(pointer.Position, 0));
    }

    public virtual void PointerUp(Pointer pointer)
    {
        pinch.End();
        isDragging = false;
        way = Vector2.Zero;
        OnUp?.Invoke(pointer);
    }

    public void DragBegins(Pointer pointer) { }
    public void DragEnds(Pointer pointer) { }

    public virtual void Drags(Pointer pointer)
    {
        currentDragEventData = pointer;
        isDragging = true;
        way += pointer.Delta;
        if (pinch.Follow(Stage.Interface.Pointers, out float spread)) OnZoom?.Invoke(spread);
    }

    void IPointerWheel.WheelTurns(Pointer pointer) => OnZoom?.Invoke(pointer.Wheel.Y * ZoomOfWheelStep);

    void IEveryFrame.EveryFrame(float seconds)
    {
        if (!isDragging) return;
        (DragDelta, way) = (way, Vector2.Zero);
        OnDelta?.Invoke();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        currentDragEventData = null;
        isDragging = false;
    }
}

namespace Kestrum;

/// <summary>One or two touch areas, such as the left half of the screen for walking and the right one for looking.</summary>
public sealed class InputUI : Component
{
    [Authored] TouchHandler touchHandler = null!;
    [Authored] TouchHandler? touchHandlerRight;

    /// <summary>With the place on the screen.</summary>
    public event Action<Vector3>? OnDownAnyArea, OnUpAnyArea;

    /// <summary>With the place on the screen and the pointer's number.</summary>
    public event Action<Vector3, int>? OnDownLeft, OnDownRight, OnUpLeft, OnUpRight;

    /// <summary>In each frame of a drag: how far it went to the right and down, and the pointer's number.</summary>
    public event Action<Vector2, int>? OnDeltaLeft, OnDeltaRight;

    public TouchHandler Left => touchHandler;

    public bool IsDown() => touchHandler.IsDown() || touchHandlerRight?.IsDown() == true;
    public void EnableAll() => SetAll(true);
    public void DisableAll() => SetAll(false);

    protected override void OnEnabled()
    {
        touchHandler.OnDown += DownLeft;
        touchHandler.OnUp += UpLeft;
        touchHandler.OnDelta += DeltaLeft;
        if (touchHandlerRight == null) return;
        touchHandlerRight.OnDown += DownRight;
        touchHandlerRight.OnUp += UpRight;
        touchHandlerRight.OnDelta += DeltaRight;
    }

    protected override void OnDisabled()
    {
        touchHandler.OnDown -= DownLeft;
        touchHandler.OnUp -= UpLeft;
        touchHandler.OnDelta -= DeltaLeft;
        if (touchHandlerRight == null) return;
        touchHandlerRight.OnDown -= DownRight;
        touchHandlerRight.OnUp -= UpRight;
        touchHandlerRight.OnDelta -= DeltaRight;
    }

    void SetAll(bool active)
    {
        touchHandler.Object.Active = active;
        touchHandlerRight?.Object.Active = active;
    }

    void DownLeft(Pointer pointer) => Tell(OnDownAnyArea, OnDownLeft, pointer);
    void DownRight(Pointer pointer) => Tell(OnDownAnyArea, OnDownRight, pointer);
    void UpLeft(Pointer pointer) => Tell(OnUpAnyArea, OnUpLeft, pointer);
    void UpRight(Pointer pointer) => Tell(OnUpAnyArea, OnUpRight, pointer);
    void DeltaLeft() => Tell(OnDeltaLeft, touchHandler);
    void DeltaRight() => Tell(OnDeltaRight, touchHandlerRight!);

    static void Tell(Action<Vector3>? any, Action<Vector3, int>? side, Pointer pointer)
    {
        var place = new Vector3(pointer.Position, 0);
        any?.Invoke(place);
        side?.Invoke(place, pointer.Id);
    }

    static void Tell(Action<Vector2, int>? delta, TouchHandler area) =>
        delta?.Invoke(area.DragDelta * new Vector2(1, -1), area.currentDragEventData!.Id);
}

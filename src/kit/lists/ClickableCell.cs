/*
 * Adds up the pointer's movement between press and release to report either a swipe or a click.
 * PointerDown starts afresh, Drags calls onDragged once when one axis reaches MinSlideDistance,
 * and PointerUp calls onUpClick only if no swipe was reported.
 */
namespace Kestrum;

/// <summary>A cell that tells a press from a swipe.</summary>
public class ClickableCell : CanvasComponent, IPointerDown, IPointerUp, IPointerDrag, IPoolItem
{
    /// <summary>In pixels of the screen, along one direction.</summary>
    public static readonly float MinSlideDistance = 100;

    public Action<ClickableCell>? onDownClick, onUpClick;

    /// <summary>Brings the direction of the swipe.</summary>
    public Action<ClickableCell, Vector2>? onDragged;

    /// <summary>Free for the owner.</summary>
    [NotAuthored] public int cellId;

    Vector2 dragged;
    bool didDragCall;

    [NotAuthored] public string PoolId { get; set; } = "";

    public virtual void OffForPool() => Object.Active = false;
    public virtual void OnFromPool() => Object.Active = true;

    public virtual void PointerDown(Pointer pointer)
    {
        (didDragCall, dragged) = (false, Vector2.Zero);
        onDownClick?.Invoke(this);
    }

    public virtual void PointerUp(Pointer pointer)
    {
        // Read before the reset below, which would otherwise turn a swipe into a click.
        bool wasSwipe = didDragCall;
        (didDragCall, dragged) = (false, Vector2.Zero);
        if (!wasSwipe) onUpClick?.Invoke(this);
    }

    public void DragBegins(Pointer pointer) { }
    public void DragEnds(Pointer pointer) { }

    public virtual void Drags(Pointer pointer)
    {
        if (didDragCall) return;
        dragged += pointer.Delta;
        // X is tested first and wins when both are far enough: (-120, 150) gives (-1, 0), while
        // (60, -100) gives (0, -1).
        Vector2 direction = MathF.Abs(dragged.X) >= MinSlideDistance ? new Vector2(MathF.CopySign(1, dragged.X), 0)
            : MathF.Abs(dragged.Y) >= MinSlideDistance ? new Vector2(0, MathF.CopySign(1, dragged.Y))
            : Vector2.Zero;
        if (direction == Vector2.Zero) return;
        didDragCall = true;
        onDragged?.Invoke(this, direction);
    }
}

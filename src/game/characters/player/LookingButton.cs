namespace Kestrum;

/// <summary>It lies where the thumb is that looks round: a swipe across it does so all the same, also while it is held.</summary>
public sealed class LookingButton : Component, IPointerDrag
{
    [Authored] TouchPlayerInput input = null!;

    void IPointerDrag.DragBegins(Pointer pointer) { }
    void IPointerDrag.Drags(Pointer pointer) => input.Look(pointer.Delta * new Vector2(1, -1));
    void IPointerDrag.DragEnds(Pointer pointer) { }
}

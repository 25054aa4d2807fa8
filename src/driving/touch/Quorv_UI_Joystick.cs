namespace Kestrum;

/// <summary>A stick on the screen.</summary>
public sealed class Quorv_UI_Joystick : CanvasComponent, IPointerDown, IPointerUp, IPointerDrag
{
    public Rect handleSprite = null!;

    /// <summary>So much of the way ahead is full gas: whoever steers a little need not lift his foot.</summary>
    const float ToFloor = 0.7f;

    /// <summary>Aside and ahead, each up to 1.</summary>
    [NotAuthored] public Vector2 inputVector { get; private set; }

    void IPointerDown.PointerDown(Pointer pointer) { }
    void IPointerUp.PointerUp(Pointer pointer) => Put(Vector2.Zero);
    void IPointerDrag.DragBegins(Pointer pointer) { }
    void IPointerDrag.DragEnds(Pointer pointer) { }

    void IPointerDrag.Drags(Pointer pointer)
    {
        Area ground = Rect.OnScreen;
        Vector2 way = (pointer.Position - ground.Center) / (ground.Size.X / 2);
        Put(way.Length() > 1 ? Vector2.Normalize(way) : way);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Put(Vector2.Zero);
    }

    void Put(Vector2 handle)
    {
        inputVector = new Vector2(handle.X, Math.Clamp(handle.Y / ToFloor, -1, 1));
        handleSprite.Position = handle * (Rect.Size - handleSprite.Size) / 2;
    }
}

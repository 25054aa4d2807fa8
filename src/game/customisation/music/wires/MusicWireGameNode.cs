namespace Kestrum;

/// <summary>A terminal. Pull a wire out of it, or press it and then the other one.</summary>
[Needs<Button>]
public sealed class MusicWireGameNode : Component, IPointerDrag
{
    [Authored] Image ring = null!, icon = null!;

    MusicMatchWireGameUI game = null!;

    public WireEnd End { get; private set; }
    public Rect Rect => field ??= Object.Get<Rect>()!;

    public void Show(MusicMatchWireGameUI owner, WireEnd end, Color color, Sprite sign)
    {
        (game, End) = (owner, end);
        ring.Color = icon.Color = color;
        icon.Sprite = sign;
        Object.Get<Button>()!.Clicked.Add(() => game.Press(this));
    }

    void IPointerDrag.DragBegins(Pointer pointer) => game.Take(this, pointer);
    void IPointerDrag.Drags(Pointer pointer) { }
    void IPointerDrag.DragEnds(Pointer pointer) => game.Drop(pointer.Over?.GetUpwards<MusicWireGameNode>());
}

namespace Kestrum;

/// <summary>A terminal. Pull a wire out of it, or press it and then the other one.</summary>
[Needs<Button>]
public sealed class MusicWireGameNode : Component, IPointerDrag
{
    [Authored] Image icon = null!;

    /// <summary>Of the sign, once a plug of its color is behind it.</summary>
    [Authored] Color onPlug;

    MusicMatchWireGameUI game = null!;
    Color color;

    public WireEnd End { get; private set; }
    public Rect Rect => field ??= Object.Get<Rect>()!;

    public Transform Socket { get; private set; } = null!;

    public void Show(MusicMatchWireGameUI owner, WireEnd end, Transform socket, Color own, Sprite sign)
    {
        (game, End, Socket, color, icon.Sprite) = (owner, end, socket, own, sign);
        ShowPlugged(false);
        Object.Get<Button>()!.Clicked.Add(() => game.Press(this));
    }

    public void ShowPlugged(bool isIn) => icon.Color = isIn ? onPlug : color;

    /// <summary>Where the player sees the socket.</summary>
    public void Follow(Camera eye)
    {
        Vector3 seen = eye.ToScreen(Socket.Position);
        Rect space = Object.Parent!.Get<Rect>()!;
        if (space.TryFromScreen(new Vector2(seen.X, seen.Y), out Vector2 place)) (Rect.KeepsPlace, Rect.Position) = (true, place - space.Area.Min);
    }

    void IPointerDrag.DragBegins(Pointer pointer) => game.Take(this, pointer);
    void IPointerDrag.Drags(Pointer pointer) { }
    void IPointerDrag.DragEnds(Pointer pointer) => game.Drop(pointer.Over?.GetUpwards<MusicWireGameNode>());
}

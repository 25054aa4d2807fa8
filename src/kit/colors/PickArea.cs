namespace Kestrum;

/// <summary>A picture on which a marker follows the player's hand or, while it has the focus, the arrow keys.</summary>
public abstract class PickArea : Control, IPointerDrag
{
    const float KeyStep = 0.02f;

    [Authored] Rect puck = null!;

    Vector2 place;

    void IPointerDrag.DragBegins(Pointer pointer) { }
    void IPointerDrag.Drags(Pointer pointer) => Follow(pointer);
    void IPointerDrag.DragEnds(Pointer pointer) { }

    protected override void OnPressed(Pointer pointer) => Follow(pointer);

    /// <summary>By the key for it: he is content with what he has picked. Arrows would change that on their way out, so it leads on by itself to what comes below.</summary>
    [NotAuthored] public Action? Confirmed;

    protected override bool OnKey(InterfaceKey key, KeyModifiers modifiers)
    {
        if (key == InterfaceKey.Confirm)
        {
            if (Confirmed != null) Confirmed();
            else Stage.Interface.Focus.MoveOn();
            return true;
        }
        Vector2 step = key switch
        {
            InterfaceKey.Left => -Vector2.UnitX,
            InterfaceKey.Right => Vector2.UnitX,
            InterfaceKey.Up => Vector2.UnitY,
            InterfaceKey.Down => -Vector2.UnitY,
            _ => Vector2.Zero,
        };
        step = Usable(step);
        Vector2 next = Vector2.Clamp(place + step * KeyStep, Vector2.Zero, Vector2.One);
        if (next == place) return false; // at the border the focus moves on
        Put(next);
        OnPicked(next);
        return true;
    }

    /// <summary>Which ways it can be changed.</summary>
    protected virtual Vector2 Usable(Vector2 step) => step;
    protected abstract void OnPicked(Vector2 share);

    /// <summary>As shares of the picture, from its lower left corner.</summary>
    protected void Put(Vector2 share)
    {
        place = share;
        (puck.AnchorMin, puck.AnchorMax, puck.Position) = (share, share, Vector2.Zero);
    }

    void Follow(Pointer pointer)
    {
        if (!IsUsable || !Rect.TryFromScreen(pointer.Position, out Vector2 point)) return;
        Area area = Rect.Area;
        Vector2 share = Vector2.Clamp((point - area.Min) / Vector2.Max(area.Size, Vector2.One), Vector2.Zero, Vector2.One);
        Put(share * Usable(Vector2.One) + (Vector2.One - Usable(Vector2.One)) / 2);
        OnPicked(share);
    }
}

/// <summary>The strip of all hues.</summary>
public sealed class HuePick : PickArea
{
    public Action<float>? ValueUpdatedCallback;

    public void SetValue(float hue) => Put(new Vector2(0.5f, hue));

    protected override Vector2 Usable(Vector2 step) => step with { X = 0 };
    protected override void OnPicked(Vector2 share) => ValueUpdatedCallback?.Invoke(share.Y);
}

/// <summary>All strengths and brightnesses of one hue.</summary>
[Needs<Image>]
public sealed class SVPick : PickArea
{
    public Action<Vector2>? ValueUpdatedCallback;

    public void SetValue(float saturation, float value) => Put(new Vector2(saturation, value));
    public void ShowHue(float hue) => Object.Get<Image>()!.Color = Hsv.ToColor(new Vector3(hue, 1, 1));

    protected override void OnPicked(Vector2 share) => ValueUpdatedCallback?.Invoke(share);
}

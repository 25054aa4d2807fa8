namespace Kestrum;

/// <summary>A stick for the thumb: it comes to where the finger goes down, and says how far and where it is pushed.</summary>
public sealed class JoystickInputUI : CanvasComponent
{
    /// <summary>How far the knob goes, in pixels of the canvas.</summary>
    public float maxRadius = 110;
    [Authored] InputUI input = null!;
    [Authored] CanvasGroup group = null!;
    [Authored] Rect stickRoot = null!, handleRect = null!;

    Vector2 rest;
    Vector2? touchedAt;
    int? finger;

    /// <summary>Aside and ahead, up to 1 long.</summary>
    public event Action<Vector2>? JoystickOutputEvent;

    public InputUI InputUI => input;

    public void SetTransparent(bool isTransparent) => group.Alpha = isTransparent ? 0 : 1;

    protected override void OnCreated() => rest = stickRoot.Position;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        input.OnDownLeft += OnPointerDown;
        input.OnUpLeft += OnPointerUp;
        input.OnDeltaLeft += OnDragLeft;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        input.OnDownLeft -= OnPointerDown;
        input.OnUpLeft -= OnPointerUp;
        input.OnDeltaLeft -= OnDragLeft;
        LetGo();
    }

    /// <summary>Whoever only taps something there wants no stick over it.</summary>
    void OnPointerDown(Vector3 place, int pointer) => (finger, touchedAt) = (pointer, new Vector2(place.X, place.Y));

    void OnDragLeft(Vector2 way, int pointer)
    {
        if (pointer != finger) return;
        if (touchedAt is { } place) stickRoot.Position = place / Rect.Canvas!.Scale - stickRoot.Size / 2;
        touchedAt = null;
        Vector2 knob = handleRect.Position + new Vector2(way.X, -way.Y) / Rect.Canvas!.Scale;
        if (knob.Length() > maxRadius) knob = Vector2.Normalize(knob) * maxRadius;
        handleRect.Position = knob;
        JoystickOutputEvent?.Invoke(knob / maxRadius);
    }

    void OnPointerUp(Vector3 place, int pointer)
    {
        if (pointer == finger) LetGo();
    }

    void LetGo()
    {
        // A tap pushes nothing, and ends no walk that it has just begun.
        bool wasPushed = handleRect.Position != Vector2.Zero;
        finger = null;
        (stickRoot.Position, handleRect.Position) = (rest, Vector2.Zero);
        if (wasPushed) JoystickOutputEvent?.Invoke(Vector2.Zero);
    }
}

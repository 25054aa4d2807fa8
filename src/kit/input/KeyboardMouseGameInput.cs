namespace Kestrum;

/// <summary>Walking with keys or a gamepad, looking with the captured mouse or the right stick.</summary>
public sealed class KeyboardMouseGameInput : Component, IPlayerInput, IEveryFrame
{
    /// <summary>With the stick right at its edge. Half of the way is a quarter of it, so that one can aim and still turn round quickly.</summary>
    public const float StickPixelsPerSecond = 1800;

    /// <summary>Of a stick that hardly leans. Right at its edge he turns round, past whatever there is.</summary>
    const float LingeringPace = 0.45f;

    static readonly Key[] main = [Key.E, Key.South, Key.RightTrigger], other = [Key.F, Key.West, Key.LeftTrigger], crouch = [Key.C, Key.East];

    bool isLooking, isMoving;

    /// <summary>The press that ended a talk is not meant for whoever stands there.</summary>
    bool hasJustWoken;

    public event Action<Vector2>? MoveInputReceived, RotationInputReceived;
    public event Action? OnRotationInputStarted, OnRotationInputStopped, CrouchInputReceived, InteractInputReceived, AltInteractInputReceived;

    /// <summary>He looks at something that he can use: a stick passes over it more slowly, until he works on it.</summary>
    internal bool Lingers { get; set; }

    public bool HoldsInteract => !Stage.Input.HasTouchScreen && Stage.Input.IsHeld(Key.LeftButton) || IsHeld(main);
    public bool HoldsAltInteract => !Stage.Input.HasTouchScreen && Stage.Input.IsHeld(Key.RightButton) || IsHeld(other);

    /// <summary>Before the player, so that he answers in the same frame.</summary>
    public override int FrameOrder => -100;

    public void EveryFrame(float seconds)
    {
        Input input = Stage.Input;
        Vector2 move = new(Axis(Key.A, Key.D), Axis(Key.S, Key.W));
        move += input.LeftStick;
        if (move.LengthSquared() > 1) move = Vector2.Normalize(move);
        // Fingers may be moving him.
        if (move != Vector2.Zero || isMoving) MoveInputReceived?.Invoke(move);
        isMoving = move != Vector2.Zero;

        // On a touch screen the mouse is one more finger.
        Vector2 mouse = input.HasTouchScreen ? Vector2.Zero : new Vector2(input.PointerMove.X, -input.PointerMove.Y);
        float leans = input.RightStick.Length(), pace = Lingers && !HoldsInteract ? float.Lerp(LingeringPace, 1, MathF.Min(leans, 1)) : 1;
        Look(mouse + new Vector2(input.RightStick.X, -input.RightStick.Y) * (leans * pace * StickPixelsPerSecond * Stage.Clock.RealFrameSeconds));

        bool isForHim = !hasJustWoken && !input.IsHeld(Key.RightStick); // held down, it gives buttons another meaning
        hasJustWoken = false;
        if (!isForHim) return;
        if (Pressed(main) || Clicked(Key.LeftButton)) InteractInputReceived?.Invoke();
        if (Pressed(other) && !input.MeansMore || Clicked(Key.RightButton)) AltInteractInputReceived?.Invoke();
        if (Pressed(crouch)) CrouchInputReceived?.Invoke();

        float Axis(Key back, Key ahead) => (input.IsHeld(ahead) ? 1 : 0) - (input.IsHeld(back) ? 1 : 0);

        bool Clicked(Key button) => !input.HasTouchScreen && input.WasPressed(button);

        bool Pressed(Key[] keys)
        {
            foreach (Key key in keys)
                if (input.WasPressed(key))
                    return true;
            return false;
        }
    }

    protected override void OnEnabled() => (Stage.Input.CapturesPointer, hasJustWoken) = (!Stage.Input.HasTouchScreen, true);

    protected override void OnDisabled()
    {
        Stage.Input.CapturesPointer = false;
        MoveInputReceived?.Invoke(Vector2.Zero);
    }

    bool IsHeld(Key[] keys)
    {
        foreach (Key key in keys)
            if (Stage.Input.IsHeld(key))
                return true;
        return false;
    }

    void Look(Vector2 pixels)
    {
        if (Stage.Input.InvertsLook) pixels.Y = -pixels.Y;
        bool looks = pixels != Vector2.Zero;
        if (looks && !isLooking) OnRotationInputStarted?.Invoke();
        if (looks) RotationInputReceived?.Invoke(pixels);
        if (!looks && isLooking) OnRotationInputStopped?.Invoke();
        isLooking = looks;
    }
}

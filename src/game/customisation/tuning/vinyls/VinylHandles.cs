/*
 * Lays a frame with knobs over the edited vinyl and turns pointer, wheel, keys and stick into
 * calls on its DecalsManager. Follow projects the vinyl to the screen in each frame and after each
 * move; middle and places keep the result, and GripAt reads them to tell what a press has hold of.
 * PointerDown chooses the grip, Drags acts on it, and DragEnds lets go. What starts beside the
 * vinyl goes to the camera. Vinyls has to be set before the first pointer event.
 */
namespace Kestrum;

/// <summary>
/// Takes the vinyl that is being stuck on into the player's hand: he drags it over the car, turns and sizes it by its
/// corners, stretches it by its sides. Beside it he turns about the car as everywhere.
/// </summary>
public sealed class VinylHandles : CanvasComponent, IPointerDown, IPointerDrag, IPointerClick, IPointerWheel, IEveryFrame
{
    /// <summary>
    /// GripAt gives Corner, which is still undecided; Drags makes Size or Turn of it once the hand
    /// has gone far enough.
    /// </summary>
    enum Grip { None, Camera, Middle, Corner, Size, Turn, Right, Top }

    const float Near = 34, Decided = 8, StickSpeed = 700, WheelFactor = 1.08f, TurnSpeed = 90, TurnStep = 1, GrowSpeed = 1.9f, GrowStep = 0.03f;

    [Authored] Polyline frame = null!;

    /// <summary>Four corners, then the right side and the upper one.</summary>
    [Authored] List<Rect> knobs = [];

    /// <summary>
    /// In pixels of the screen: lower left, lower right, upper right and upper left corner, then
    /// the middles of the right and upper sides. IsInside needs the corners in this order round the
    /// vinyl.
    /// </summary>
    readonly Vector2[] places = new Vector2[6];
    readonly Nudge nudge = new();
    Grip grip;
    Vector2 middle, taken;

    [NotAuthored] public DecalsManager Vinyls { get; set; } = null!;
    [NotAuthored] public MenuCameraController? View { get; set; }

    /// <summary>Beside a list they go through that.</summary>
    [NotAuthored] public bool TakesKeys { get; set; }

    /// <summary>A click on another one that sticks there.</summary>
    public event Action<Vinyl>? Clicked;

    /// <summary>The player has done something to it.</summary>
    public event Action? Changed;

    /// <summary>On the screen.</summary>
    internal Vector2 Middle => middle;
    internal Vector2 Corner => places[2];

    static Camera Eye => Stage.Current.Drawing.Camera!;

    void IPointerDown.PointerDown(Pointer pointer)
    {
        (grip, taken) = (GripAt(pointer.Position), pointer.Position);
        if (grip == Grip.Camera) View?.OnInputStarted();
    }

    void IPointerDrag.DragBegins(Pointer pointer) { }

    void IPointerDrag.Drags(Pointer pointer)
    {
        // Both are measured from the vinyl's middle, so that their lengths give a size and the
        // angle between them a turn.
        Vector2 now = pointer.Position - middle, before = now - pointer.Delta;
        // A hand never pulls quite straight: the way in which it sets out says whether it sizes or turns.
        if (grip == Grip.Corner)
        {
            // Until the hand is 8 canvas units from where it pressed, nothing happens. Then before
            // goes back to the press, so that the way made meanwhile is not lost.
            if (Vector2.Distance(pointer.Position, taken) < Decided * Rect.Canvas!.Scale) return;
            before = taken - middle;
            // The dot product is the pull outward, Across the pull sideways, both times the length
            // of before. From (100, 0) to (106, 8) they are 600 and 800, so it turns.
            grip = MathF.Abs(Vector2.Dot(now - before, before)) >= MathF.Abs(Across(before, now)) ? Grip.Size : Grip.Turn;
        }
        switch (grip)
        {
            case Grip.Camera: View?.Drag(pointer.Delta); return;
            case Grip.Middle: Move(middle + pointer.Delta); return;
            // The share of the distances is the factor: from 100 pixels to 110 is 1.1. Near the
            // middle a pixel would change it wildly, hence the least of 8.
            case Grip.Size when before.Length() > 8 && now.Length() > 8: Vinyls.Turn(0, now.Length() / before.Length()); break;
            // Atan2 of cross and dot product is the angle with its sign: from (100, 0) to (100,
            // 100) it is 45 degrees.
            case Grip.Turn: Vinyls.Turn(MathF.Atan2(Across(before, now), Vector2.Dot(before, now)) * (180 / MathF.PI), 1); break;
            case Grip.Right or Grip.Top:
                Vector2 axis = Vector2.Normalize(places[grip == Grip.Right ? 4 : 5] - middle);
                // Only the way along the axis of the pulled side counts; what the hand strays
                // across it is left out.
                if (Vector2.Dot(before, axis) is var from and > 8 && Vector2.Dot(now, axis) is var to and > 8) Vinyls.Stretch(to / from, isAcross: grip == Grip.Right);
                break;
        }
        HasChanged();
    }

    void IPointerDrag.DragEnds(Pointer pointer) => grip = Grip.None;

    void IPointerClick.PointerClicked(Pointer pointer)
    {
        // A press on the held vinyl or its knobs never picks another one beneath. With nothing in
        // hand each press has the Camera grip, so a click can still take one up.
        if (grip != Grip.Camera) return;
        (Vector3 from, Vector3 way) = Eye.RayAt(pointer.Position);
        if (Vinyls.FindAt(from, way) is { } vinyl && vinyl != Vinyls.Edited) Clicked?.Invoke(vinyl);
    }

    void IPointerWheel.WheelTurns(Pointer pointer)
    {
        if (GripAt(pointer.Position) == Grip.Camera)
        {
            View?.Zoom(pointer.Wheel.Y);
            return;
        }
        // Factors multiply, so two notches up make about 1.17, and two down undo them.
        Vinyls.Turn(0, MathF.Pow(WheelFactor, pointer.Wheel.Y));
        HasChanged();
    }

    /// <summary>The left stick carries it, or the keys with which one walks; R and T turn it, G and F size it, and with Shift only its width.</summary>
    void IEveryFrame.EveryFrame(float seconds)
    {
        // Past this check there is an edited vinyl and a canvas, on which FollowKeys and Follow
        // rely.
        bool isOn = Vinyls?.Edited != null && Rect.Canvas is { Enabled: true };
        frame.Enabled = isOn;
        foreach (Rect knob in knobs) knob.Object.Active = isOn;
        if (!isOn) return;
        if (TakesKeys) FollowKeys(Stage.Clock.RealFrameSeconds);
        Follow(Vinyls!.Edited!);
    }

    static float Across(Vector2 one, Vector2 other) => one.X * other.Y - one.Y * other.X;

    void FollowKeys(float seconds)
    {
        Input input = Stage.Input;
        Vector2 way = default;
        bool isPressed = false;
        float turn = Held(Key.LeftBumper) - Held(Key.RightBumper), grow = Held(Key.North) - Held(Key.West);
        bool isWidth = input.MeansMore;
        // While a text field has the focus, letters belong to it: an R that is typed must not turn
        // the vinyl. Bumpers, North, West and the stick still work.
        if (Stage.Interface.Focus.Control is not InputField)
        {
            way = new Vector2(Held(Key.D) - Held(Key.A), Held(Key.W) - Held(Key.S));
            turn += Held(Key.R) - Held(Key.T);
            grow += Held(Key.G) - Held(Key.F);
            isWidth |= input.IsHeld(Key.LeftShift);
        }
        // Needs isPressed from all the Held calls above. Null is the single step of a press, 0 the
        // pause after it, and more than that the running. Held for 1.3 seconds, a key is at half
        // speed: a frame of 0.02 seconds gives 0.01, which is 7 pixels.
        float? run = nudge.Follow(isPressed, seconds);
        way = way * (run * StickSpeed ?? Centimeter()) + input.LeftStick * (StickSpeed * seconds);
        if (way != Vector2.Zero) Move(middle + way);
        if (turn == 0 && grow == 0 || run == 0) return;
        // As a power, growth does not hang on the frame rate: at full speed 1.9 times a second,
        // and about 2% for one press.
        float factor = MathF.Pow(GrowSpeed, grow * (run ?? GrowStep));
        if (isWidth) Vinyls.Stretch(factor, isAcross: true);
        Vinyls.Turn(turn * (run * TurnSpeed ?? TurnStep), isWidth ? 1 : factor);
        HasChanged();

        float Held(Key key)
        {
            isPressed |= input.WasPressed(key);
            return input.IsHeld(key) ? 1 : 0;
        }
    }

    /// <summary>Of the car, in pixels.</summary>
    float Centimeter()
    {
        Vector3 place = Vinyls.car.visibleRoot.Transform.PointToWorld(Vinyls.Edited!.Place);
        // How many pixels 0.01 to the right of the camera covers at the vinyl, so that one press
        // carries it about as far on the car from near as from afar.
        return Vector3.Distance(Eye.ToScreen(place) with { Z = 0 }, Eye.ToScreen(place + Eye.Transform.Right * 0.01f) with { Z = 0 });
    }

    /// <summary>
    /// Follow runs at once, not only at the next frame, because Drags adds its delta to middle and
    /// may be called again before then.
    /// </summary>
    void Move(Vector2 screen)
    {
        (Vector3 from, Vector3 way) = Eye.RayAt(screen);
        if (Vinyls.Move(from, way)) HasChanged();
        Follow(Vinyls.Edited!);
    }

    void HasChanged()
    {
        Changed?.Invoke();
        SoundManager.Inst?.Tick();
    }

    void Follow(Vinyl vinyl)
    {
        (Vector3 right, Vector3 up) = (Vector3.Cross(vinyl.Normal, vinyl.Up), vinyl.Up);
        Vector2 half = vinyl.Size / 2;
        middle = OnScreen(vinyl.Place);
        places[0] = OnScreen(vinyl.Place - right * half.X - up * half.Y);
        places[1] = OnScreen(vinyl.Place + right * half.X - up * half.Y);
        places[2] = OnScreen(vinyl.Place + right * half.X + up * half.Y);
        places[3] = OnScreen(vinyl.Place - right * half.X + up * half.Y);
        places[4] = OnScreen(vinyl.Place + right * half.X);
        places[5] = OnScreen(vinyl.Place + up * half.Y);
        float scale = Rect.Canvas!.Scale;
        for (int i = 0; i < knobs.Count; i++) (knobs[i].KeepsPlace, knobs[i].Position) = (true, places[i] / scale);
        frame.Show(places[0] / scale, places[1] / scale, places[2] / scale, places[3] / scale, places[0] / scale);
    }

    Vector2 OnScreen(Vector3 inCar)
    {
        Vector3 seen = Eye.ToScreen(Vinyls.car.visibleRoot.Transform.PointToWorld(inCar));
        return new Vector2(seen.X, seen.Y);
    }

    Grip GripAt(Vector2 place)
    {
        if (Vinyls.Edited == null) return Grip.Camera;
        float near = Near * Rect.Canvas!.Scale;
        // Corners are asked before sides, so a corner wins where both are in reach.
        for (int i = 0; i < places.Length; i++)
            // One that is small on the screen is still carried by its middle.
            if (Vector2.Distance(places[i], place) < MathF.Min(near, Vector2.Distance(middle, place)))
                return i < 4 ? Grip.Corner : i == 4 ? Grip.Right : Grip.Top;
        return IsInside(place) ? Grip.Middle : Grip.Camera;
    }

    bool IsInside(Vector2 place)
    {
        int sides = 0;
        for (int i = 0; i < 4; i++)
        {
            Vector2 from = places[i], along = places[(i + 1) % 4] - from, to = place - from;
            // Inside, all four edges have the point on the same side, which sums to 4 or -4,
            // whichever way round the corners appear. Past one edge it is only 2.
            sides += Across(along, to) > 0 ? 1 : -1;
        }
        return Math.Abs(sides) == 4;
    }
}

namespace Kestrum;

/// <summary>Walks and looks round for a demo with what its player has: keys and mouse, two sticks, or two thumbs on the screen.</summary>
static class DemoThumbs
{
    const int WalkingFinger = 7, LookingFinger = 8;
    const float FastestMouse = 160, FastestFinger = 50, BeginsDrag = 10, StickRest = 0.15f;

    static readonly (Key Key, Vector2 Way)[] steps = [(Key.W, Vector2.UnitY), (Key.S, -Vector2.UnitY), (Key.A, -Vector2.UnitX), (Key.D, Vector2.UnitX)];

    static Vector2 walks, looks;
    static Vector2? thumb, look;

    static Stage Stage => Stage.Current;
    static Pointers Pointers => Stage.Interface.Pointers;

    /// <summary>To the right and ahead, up to 1 long, until he is told otherwise.</summary>
    public static void Walk(Vector2 way)
    {
        walks = way.Length() > 1 ? Vector2.Normalize(way) : way;
        if (DemoHands.HasPad) ReportSticks();
        else if (Stage.Input.HasTouchScreen) PushStick();
        else
            foreach ((Key key, Vector2 to) in steps)
                Stage.Input.Hold(key, Vector2.Dot(way, to) > 0);
    }

    /// <summary>To the right and down, in each frame until he is told otherwise.</summary>
    public static void Look(Vector2 pixels)
    {
        float fastest = DemoHands.HasPad ? KeyboardMouseGameInput.StickPixelsPerSecond * Stage.Clock.RealFrameSeconds : Stage.Input.HasTouchScreen ? FastestFinger : FastestMouse;
        if (pixels.Length() > fastest) pixels = Vector2.Normalize(pixels) * fastest;
        Vector2 up = pixels with { Y = -pixels.Y };
        if (DemoHands.HasPad)
        {
            looks = up / MathF.Sqrt(fastest * MathF.Max(pixels.Length(), 0.001f));
            ReportSticks();
        }
        else if (Stage.Input.HasTouchScreen) Swipe(up * ((Stage.Scenes.FindFirst<JoystickInputUI>()?.Rect.Canvas!.Scale ?? 1) / TouchPlayerInput.ThumbTurns));
        else Stage.Input.ReportPointer(Stage.Input.Pointer, up);
    }

    public static void Rest()
    {
        looks = default;
        Walk(default);
        if (look is { } lifted) Pointers.Release(LookingFinger, lifted);
        look = null;
    }

    static void ReportSticks() => Stage.Input.ReportSticks(WithRest(walks), WithRest(looks), 0, 0);

    static Vector2 WithRest(Vector2 stick) => stick.Length() < 0.001f ? default : stick + Vector2.Normalize(stick) * (StickRest * (1 - stick.Length()));

    static void PushStick()
    {
        if (walks == default)
        {
            if (thumb is { } lifted) Pointers.Release(WalkingFinger, lifted);
            thumb = null;
            return;
        }
        if (Stage.Scenes.FindFirst<JoystickInputUI>() is not { } stick) return;
        if (thumb == null) Pointers.Press(WalkingFinger, (thumb = stick.Rect.OnScreen.Center).Value);
        Pointers.Move(WalkingFinger, thumb.Value + walks * (stick.maxRadius * stick.Rect.Canvas!.Scale));
    }

    /// <summary>Where nothing else lies. At the end of the room for it he lifts the finger and begins again.</summary>
    static void Swipe(Vector2 way)
    {
        Vector2 screen = Stage.Interface.ScreenSize, from = screen * new Vector2(0.7f, 0.65f);
        if (look == null)
        {
            if (way == default) return;
            Pointers.Press(LookingFinger, from);
            look = from;
            if (way.Length() < BeginsDrag) way = Vector2.Normalize(way) * BeginsDrag;
        }
        look += way;
        Pointers.Move(LookingFinger, look.Value);
        Vector2 off = Vector2.Abs(look.Value - from) / screen;
        if (off.X < 0.17f && off.Y < 0.2f) return;
        Pointers.Release(LookingFinger, look.Value);
        look = null;
    }
}

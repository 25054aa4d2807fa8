namespace Kestrum;

/// <summary>What a demo's player has under his fingers: keys, a pad, or the screen itself. The same wish is another press on each.</summary>
public static class DemoHands
{
    static readonly Dictionary<Key, (Key[] Pad, string Screen)> onFoot = new()
    {
        [Key.E] = ([Key.South], "first hand"), [Key.F] = ([Key.West], "second hand"), [Key.C] = ([Key.East], "crouch"),
    };

    static readonly Dictionary<Key, (Key[] Pad, string Screen)> atTheWheel = new()
    {
        [Key.I] = ([Key.CrossUp], "engine"), [Key.F] = ([Key.West], "get out"), [Key.E] = ([Key.RightStick, Key.CrossDown], "work the gate"), [Key.T] = ([Key.East], "back to road"), [Key.H] = ([Key.East], "hitch up"),
        [Key.W] = ([], "gas pedal"), [Key.S] = ([], "brake pedal"), [Key.A] = ([], "steer left"), [Key.D] = ([], "steer right"), [Key.Space] = ([Key.South], "handbrake"),
    };

    /// <summary>Each with what is pressed for it on a keyboard or a pad.</summary>
    static readonly Dictionary<Key, Key[]> held = [];
    static readonly Dictionary<Key, Vector2> fingers = [];

    const int SteeringFinger = 9;
    static Vector2? thumb;

    public static readonly DemoVerb Verb = DemoVerb.Do("pick up the pad", static _ => HasPad = true);

    public static bool HasPad { get => InterfaceVerbs.HasPad; private set => InterfaceVerbs.HasPad = value; }

    /// <summary>Whoever has legs tells when he uses them.</summary>
    public static Func<bool> Walks { get; set; } = static () => false;

    static Input Input => Stage.Current.Input;

    /// <summary>By the name of the key that does it.</summary>
    public static void Hold(Key key, bool isDown)
    {
        if (held.ContainsKey(key) == isDown) return;
        if (isDown) Press(key);
        else LetGo(key);
    }

    static void Press(Key key)
    {
        held[key] = [key];
        bool isCommon = key is Key.Enter or Key.Escape || onFoot.ContainsKey(key) || atTheWheel.ContainsKey(key);
        if (!isCommon || !HasPad && !Input.HasTouchScreen) Input.Hold(key, true);
        else if (HasPad)
        {
            held[key] = ButtonsFor(key);
            foreach (Key button in held[key]) Input.Hold(button, true);
            if (held[key].Length == 0) ReportSticks(Share(Key.D) - Share(Key.A));
        }
        else if (Stick != null && key is Key.W or Key.S or Key.A or Key.D)
        {
            held[key] = [];
            ReportSticks(Share(Key.D) - Share(Key.A));
        }
        else Touch(key);
    }

    static void LetGo(Key key)
    {
        held.Remove(key, out Key[]? pressed);
        if (fingers.Remove(key, out Vector2 lifted)) Stage.Current.Interface.Pointers.Release(FingerFor(key), lifted);
        else if (pressed!.Length == 0) ReportSticks(Share(Key.D) - Share(Key.A));
        else
            foreach (Key button in pressed) Input.Hold(button, false);
    }

    static Key[] ButtonsFor(Key key) => key switch
    {
        Key.Enter => [Key.South],
        // Who walks bends down with the other one.
        Key.Escape => [Input.CapturesPointer ? Key.Start : Key.East],
        _ => (Walks() ? onFoot : atTheWheel).TryGetValue(key, out var other) ? other.Pad : [key],
    };

    /// <summary>A stick needs no tapping. False when he has none.</summary>
    public static bool Steer(float share)
    {
        const float Halfway = 0.6f; // a stick begins gently
        if (HasPad) ReportSticks(MathF.CopySign(MathF.Pow(MathF.Abs(share), Halfway), share));
        else if (Stick != null) ReportSticks(share);
        return HasPad || Stick != null;
    }

    /// <summary>The one on the screen, which also gives gas.</summary>
    static Quorv_UI_Joystick? Stick => Input.HasTouchScreen && Quorv_MobileInputs.instance is { joystick: { Object.ActiveInTree: true } stick } ? stick : null;

    static void ReportSticks(float aside)
    {
        if (HasPad) Input.ReportSticks(new Vector2(aside, 0), default, Share(Key.S), Share(Key.W));
        else Push(new Vector2(aside, Share(Key.W) - Share(Key.S)));
    }

    static void Push(Vector2 way)
    {
        Pointers pointers = Stage.Current.Interface.Pointers;
        if (way == Vector2.Zero || Stick is not { Rect.OnScreen: var ground })
        {
            if (thumb is { } lifted) pointers.Release(SteeringFinger, lifted);
            thumb = null;
            return;
        }
        if (thumb == null) pointers.Press(SteeringFinger, ground.Center);
        pointers.Move(SteeringFinger, (thumb = ground.Center + way * ground.Size / 2).Value);
    }

    static float Share(Key key) => held.ContainsKey(key) ? 1 : 0;
    static int FingerFor(Key key) => 10 + (int)key;

    static void Touch(Key key)
    {
        SceneObject? button = key switch
        {
            Key.Enter => Stage.Current.Interface.Focus.Control?.Object ?? InterfaceVerbs.WayOn,
            Key.Escape => InterfaceVerbs.WayBack?.Object,
            // In the seat the large button turns the key.
            Key.I when Quorv_SceneManager.Instance.activePlayerVehicle is not { engineRunning: true } && InterfaceVerbs.Find(onFoot[Key.E].Screen) is { } large => large,
            Key.Space => InterfaceVerbs.Find("shift") ?? InterfaceVerbs.Find(atTheWheel[key].Screen),
            Key.H => InterfaceVerbs.Find("unhitch") ?? InterfaceVerbs.Find(atTheWheel[key].Screen),
            _ when (Walks() ? onFoot : atTheWheel).TryGetValue(key, out var other) => InterfaceVerbs.Find(other.Screen) ?? (onFoot.TryGetValue(key, out var hand) ? InterfaceVerbs.Find(hand.Screen) : null),
            _ => null,
        };
        // What has no button of its own is the screen as a whole.
        fingers[key] = button?.Get<Rect>()?.OnScreen.Center ?? Stage.Current.Interface.ScreenSize / 2;
        Stage.Current.Interface.Pointers.Press(FingerFor(key), fingers[key]);
    }
}

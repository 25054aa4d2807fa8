namespace Kestrum;

/// <summary>What a demo's player has under his fingers: keys, a pad, or the screen itself. The same wish is another press on each.</summary>
public static class DemoHands
{
    static readonly Dictionary<Key, (Key[] Pad, string Screen)> onFoot = new()
    {
        [Key.E] = ([Key.South], "first hand"), [Key.F] = ([Key.West], "second hand"), [Key.Enter] = ([Key.South], ""), [Key.Escape] = ([Key.East], ""),
    };

    static readonly Dictionary<Key, (Key[] Pad, string Screen)> atTheWheel = new()
    {
        [Key.I] = ([Key.CrossUp], "engine"), [Key.F] = ([Key.Select], "get out"), [Key.E] = ([Key.RightStick, Key.CrossDown], "work the gate"), [Key.T] = ([Key.East], "back to road"), [Key.H] = ([Key.East], "hitch up"),
        [Key.W] = ([], "gas pedal"), [Key.S] = ([], "brake pedal"), [Key.A] = ([], "steer left"), [Key.D] = ([], "steer right"), [Key.Space] = ([Key.South], "handbrake"),
    };

    static readonly List<Key> held = [];
    static readonly Dictionary<Key, Vector2> fingers = [];
    static bool hasPad;

    /// <summary>Walking and looking stay with keys and mouse.</summary>
    public static readonly DemoVerb Verb = DemoVerb.Do("pick up the pad", static _ => hasPad = true);

    /// <summary>Whoever has legs tells when he uses them.</summary>
    public static Func<bool> Walks { get; set; } = static () => false;

    static Input Input => Stage.Current.Input;

    /// <summary>By the name of the key that does it.</summary>
    public static void Hold(Key key, bool isDown)
    {
        if (held.Contains(key) == isDown) return;
        if (isDown) held.Add(key);
        else held.Remove(key);
        if (fingers.Remove(key, out Vector2 lifted)) Stage.Current.Interface.Pointers.Release(FingerFor(key), lifted);
        else if (!hasPad && !Input.HasTouchScreen || !(Walks() ? onFoot : atTheWheel).TryGetValue(key, out var other)) Input.Hold(key, isDown);
        else if (!hasPad) Touch(key, other.Screen);
        else if (other.Pad.Length == 0) ReportSticks(Share(Key.D) - Share(Key.A));
        else
            foreach (Key button in other.Pad) Input.Hold(button, isDown);
    }

    /// <summary>A stick needs no tapping. False when he has none.</summary>
    public static bool Steer(float share)
    {
        const float Halfway = 0.6f; // a stick begins gently
        if (hasPad) ReportSticks(MathF.CopySign(MathF.Pow(MathF.Abs(share), Halfway), share));
        return hasPad;
    }

    static void ReportSticks(float aside) => Input.ReportSticks(new Vector2(aside, 0), default, Share(Key.S), Share(Key.W));

    static float Share(Key key) => held.Contains(key) ? 1 : 0;
    static int FingerFor(Key key) => 10 + (int)key;

    /// <summary>What has no button of its own is the one that is marked, or else the screen as a whole.</summary>
    static void Touch(Key key, string name)
    {
        Rect? button = (name == "" ? Stage.Current.Interface.Focus.Control?.Object : InterfaceVerbs.Find(key == Key.Space ? "shift" : name) ?? InterfaceVerbs.Find(onFoot.TryGetValue(key, out var hand) ? hand.Screen : name))?.Get<Rect>();
        fingers[key] = button?.OnScreen.Center ?? Stage.Current.Interface.ScreenSize / 2;
        Stage.Current.Interface.Pointers.Press(FingerFor(key), fingers[key]);
    }
}

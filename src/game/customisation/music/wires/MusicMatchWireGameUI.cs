/*
 * Runs the puzzle of wiring an amplifier, from spawning the terminals to telling the caller how it
 * went. Show makes the WireBoard, which knows the rules, and a WiringPanel in the world, and then
 * a terminal with a socket for each end. A drag or two presses on a terminal lead to Take and
 * Drop, and Drop lets the board judge the wire. LateFrame places the panel, the terminals and the
 * wires by the camera. Finish answers the caller, and OnDisabled clears up however the game ends.
 */
namespace Kestrum;

/// <summary>The player wires an amplifier: what has the same color and sign belongs together, and too many sparks are the end of it.</summary>
public sealed class MusicMatchWireGameUI : Component, ILateFrame
{
    /// <summary>
    /// The list of error lamps needs at least as many images, as each error lights its own.
    /// </summary>
    const int MaxErrors = 3;
    const float SecondsOfSparks = 0.45f, SecondsToLook = 0.7f;

    /// <summary>How soon a plug follows his hand, and how loud the first wire plays.</summary>
    const float Follows = 22, FirstIsLoud = 0.25f;

    /// <summary>On the panel, in meters: so near its socket a wire that was let go is back in it.</summary>
    const float IsBack = 0.02f;

    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithWorkshop workshop = null!;
    [Authored] SceneObject terminals = null!;
    [Authored] Template node = null!, wiring = null!;
    [Authored] SoundID plugIn = null!, crackle = null!;
    [Authored] List<WireKind> kinds = [];

    /// <summary>Light up one by one.</summary>
    [Authored] List<Image> errors = [];
    [Authored] Label part = null!;
    [Authored] Color wrong, rest;
    [Authored] MyButton exitBtn = null!;

    readonly List<MusicWireGameNode> nodes = new(12);
    readonly List<(HangingWire View, MusicWireGameNode From, MusicWireGameNode To)> joined = new(6);

    PlayerController? player;
    Action<bool>? resultCallback;
    WiringPanel panel = null!;
    /// <summary>
    /// Serves every pull, and the sparks after a wrong one; a wire that is right gets a view of its
    /// own.
    /// </summary>
    HangingWire current = null!;
    Vector3 looseEnd;
    /// <summary>
    /// At most one of them is set: taken while a wire follows the player, letGo while it swings
    /// back home.
    /// </summary>
    MusicWireGameNode? taken, letGo;
    /// <summary>
    /// Null when the wire was taken by a press instead of a drag.
    /// </summary>
    Pointer? hand;
    Routine? sparking;
    bool isOver;

    public WireBoard Board { get; private set; } = null!;
    public IReadOnlyList<MusicWireGameNode> Nodes => nodes;

    /// <summary>After his eyes have moved.</summary>
    public override int FrameOrder => 9_600;

    /// <summary>Answers once: all wires are right, or he gave up. Without a player where nobody walks about.</summary>
    public static void Open(PlayerController? player, string amplifier, Action<bool> resultCallback) =>
        Stage.Current.Content.Template("ui/music/wires").Spawn<MusicMatchWireGameUI>()!.Show(player, RLM.Translate(amplifier), resultCallback);

    /// <summary>He leaves it as it is, which is not wired.</summary>
    public void OnReturn()
    {
        if (!isOver) Finish(false);
    }

    /// <summary>The first press takes a wire, the second one plugs it in.</summary>
    public void Press(MusicWireGameNode at)
    {
        // A second press on the same terminal puts the wire back: the board answers Nothing and
        // counts no error.
        if (taken == null) Take(at, null);
        else Drop(at);
    }

    public void Take(MusicWireGameNode from, Pointer? pointer)
    {
        // While it sparks, the loose wire is still in use by Spark, so no new one may be taken.
        if (isOver || sparking is { IsRunning: true } || Board.IsJoined(from.End)) return;
        // The same view now jumps to the new terminal, so the wire that was swinging back has to
        // leave its plug at once.
        letGo?.ShowPlugged(false);
        (taken, letGo, hand, looseEnd) = (from, null, pointer, from.Socket.LocalPosition);
        current.Wear(ColorOf(from));
        current.Swing();
        from.ShowPlugged(true);
        SoundManager.Inst?.Tick();
    }

    public void Drop(MusicWireGameNode? at)
    {
        if (taken is not { } from || isOver) return;
        (taken, hand) = (null, null);
        // Let go over no terminal, it costs nothing. A terminal on the same side has another pair,
        // so that one counts as an error.
        EWireResult result = at == null ? EWireResult.Nothing : Board.Join(from.End, at.End);
        // After Nothing the plug still shows until the wire is home, where LateFrame takes it out.
        from.ShowPlugged(result != EWireResult.Wrong);
        switch (result)
        {
            case EWireResult.Nothing: letGo = from; break;
            case EWireResult.Right:
                HangingWire view = panel.AddWire();
                view.Wear(ColorOf(from));
                joined.Add((view, from, at!));
                at!.ShowPlugged(true);
                world.sounds?.Play(plugIn, loop: false);
                world.sounds?.Play(crackle, loop: false);
                // With six kinds the first right wire plays at 0.25 + 0.75 / 6 = 0.375, the last
                // at 1 and without an end.
                panel.PlayPiece(float.Lerp(FirstIsLoud, 1, (float)Board.Correct / Board.Count), Board.IsWon);
                break;
            case EWireResult.Wrong:
                world.asmSounds?.PlayElectricSpark();
                // Join has counted this error already, so the first one lights lamp 0.
                errors[Board.Errors - 1].Color = wrong;
                panel.Spark(at!.Socket);
                sparking = StartRoutine(Spark(from, at));
                break;
        }
        if (Board.IsWon || Board.IsLost)
        {
            // Set before the pause, so that nobody can pull a wire or give up while the result is
            // shown.
            isOver = true;
            StartRoutine(LookAndFinish(Board.IsWon));
        }
    }

    public void LateFrame(float seconds)
    {
        if (player is { IsDestroyed: true })
        {
            Object.Destroy();
            return;
        }
        if (Stage.Drawing.Camera is not { } eye) return;
        // Real time, so the wires do not depend on the pace of the game's clock.
        seconds = Stage.Clock.RealFrameSeconds;
        // The panel has to move first, since the terminals are placed where its sockets are seen.
        panel.Show(eye, seconds);
        foreach (MusicWireGameNode one in nodes) one.Follow(eye);
        foreach ((HangingWire view, MusicWireGameNode left, MusicWireGameNode right) in joined) view.Show(left.Socket.LocalPosition, right.Socket.LocalPosition, seconds);
        if ((taken ?? letGo) is { } from)
        {
            Vector3 home = from.Socket.LocalPosition;
            // Covers the same share in equal time at any frame rate: about 31 percent of the rest
            // in 1/60 second.
            looseEnd = Vector3.Lerp(looseEnd, taken == null ? home : panel.InHandAt(LooseEnd(from), eye), 1 - MathF.Exp(-Follows * seconds));
            current.Show(home, looseEnd, seconds);
            if (taken != null || Vector3.Distance(home, looseEnd) > IsBack) return;
            letGo = null;
            from.ShowPlugged(false);
        }
        else if (sparking is not { IsRunning: true }) current.Hide();
    }

    protected override void OnDisabled()
    {
        // The panel was spawned apart from this object and would outlive it.
        if (panel.IsAlive()) panel.Object.Destroy();
        // Closed from elsewhere, for instance since the player is gone, it counts as given up.
        if (!isOver) Finish(false);
        if (!player.IsAlive()) return;
        player.attention.GiveBack(this);
        workshop.assemblingScene?.assemblingUI?.Show();
    }

    void Show(PlayerController? who, string name, Action<bool> callback)
    {
        (player, resultCallback, part.Text) = (who, callback, name);
        player?.attention.Take(this, Holds.Everything);
        workshop.assemblingScene?.assemblingUI?.Close();
        exitBtn.AddMainCallback(OnReturn);
        // One pair for each kind; the number of a pair is its index in kinds, so both ends wear
        // the same color and sign.
        Board = new WireBoard(kinds.Count, MaxErrors, Random.Shared);
        foreach (Image error in errors) error.Color = rest;
        panel = wiring.Spawn<WiringPanel>()!;
        current = panel.AddWire();
        for (int row = 0; row < Board.Count; row++)
        {
            AddNode(new WireEnd(false, row));
            AddNode(new WireEnd(true, row));
        }
        Stage.Interface.Focus.Take(nodes[0].Object.Get<Button>()!);
    }

    void AddNode(WireEnd end)
    {
        MusicWireGameNode made = node.Spawn<MusicWireGameNode>(terminals)!;
        made.Object.Name = $"{(end.IsRight ? "right" : "left")} {end.Row + 1}";
        WireKind kind = kinds[Board.PairOf(end)];
        made.Show(this, end, panel.AddSocket(end, Board.Count, kind.color), kind.color, kind.sign);
        nodes.Add(made);
    }

    Color ColorOf(MusicWireGameNode at) => kinds[Board.PairOf(at.End)].color;

    /// <summary>In the hand, or with keys and pad wherever the focus is.</summary>
    Vector2 LooseEnd(MusicWireGameNode from)
    {
        if (hand != null) return hand.Position;
        // Right after the press the focus is still on the wire's own terminal, where it would have
        // no length.
        if (Stage.Interface.Focus.Control?.Object.Get<MusicWireGameNode>() is { } at && at != from) return at.Rect.OnScreen.Center;
        return Stage.Input.Device == InputDevice.Keyboard ? Stage.Input.Pointer : from.Rect.OnScreen.Center + new Vector2(from.End.IsRight ? -60 : 60, 0);
    }

    IEnumerator<Wait> Spark(MusicWireGameNode from, MusicWireGameNode to)
    {
        for (float left = SecondsOfSparks; left > 0; left -= Stage.Clock.RealFrameSeconds)
        {
            // Changes color every 0.05 seconds: 0.42 left gives 8 and the wrong color, 0.38 gives
            // 7 and white.
            current.Wear((int)(left * 20) % 2 == 0 ? wrong : Color.White);
            current.Show(from.Socket.LocalPosition, to.Socket.LocalPosition, 0);
            yield return Wait.Frame;
        }
    }

    IEnumerator<Wait> LookAndFinish(bool isRight)
    {
        yield return Wait.RealSeconds(SecondsToLook);
        Finish(isRight);
    }

    void Finish(bool isRight)
    {
        isOver = true;
        Action<bool>? tell = resultCallback;
        // Cleared before the call, so a second Finish tells nobody.
        resultCallback = null;
        tell?.Invoke(isRight);
        Object.Destroy();
    }

    /// <summary>Nobody needs to tell the colors apart: the signs differ, too.</summary>
    [Authored]
    public sealed class WireKind
    {
        public Color color;
        public Sprite sign = null!;
    }
}

namespace Kestrum;

/// <summary>The player wires an amplifier: what has the same color and sign belongs together, and too many sparks are the end of it.</summary>
public sealed class MusicMatchWireGameUI : Component, ILateFrame
{
    const int MaxErrors = 3;
    const float SecondsOfSparks = 0.45f, SecondsToLook = 0.7f;

    [Handed] readonly IWithSounds world = null!;
    [Handed] readonly IWithWorkshop workshop = null!;
    [Authored] SceneObject leftParent = null!, rightParent = null!, parentOfWires = null!;
    [Authored] Template node = null!, wire = null!;
    [Authored] List<WireKind> kinds = [];

    /// <summary>Light up one by one.</summary>
    [Authored] List<Image> errors = [];
    [Authored] Label part = null!;
    [Authored] Color wrong, rest;
    [Authored] MyButton exitBtn = null!;

    readonly List<MusicWireGameNode> nodes = new(12);
    readonly List<(WireConnectionUI View, MusicWireGameNode From, MusicWireGameNode To)> joined = new(6);

    PlayerController? player;
    Action<bool>? resultCallback;
    WireConnectionUI current = null!;
    MusicWireGameNode? taken;
    Pointer? hand;
    Routine? sparking;
    bool isOver;

    public WireBoard Board { get; private set; } = null!;
    public IReadOnlyList<MusicWireGameNode> Nodes => nodes;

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
        if (taken == null) Take(at, null);
        else Drop(at);
    }

    public void Take(MusicWireGameNode from, Pointer? pointer)
    {
        if (isOver || sparking is { IsRunning: true } || Board.IsJoined(from.End)) return;
        (taken, hand) = (from, pointer);
    }

    public void Drop(MusicWireGameNode? at)
    {
        if (taken is not { } from || isOver) return;
        (taken, hand) = (null, null);
        switch (at == null ? EWireResult.Nothing : Board.Join(from.End, at.End))
        {
            case EWireResult.Right:
                WireConnectionUI view = wire.Spawn<WireConnectionUI>(parentOfWires)!;
                joined.Add((view, from, at!));
                world.asmSounds?.PlayWireConnect();
                break;
            case EWireResult.Wrong:
                world.asmSounds?.PlayElectricSpark();
                errors[Board.Errors - 1].Color = wrong;
                sparking = StartRoutine(Spark(from, at!));
                break;
        }
        if (Board.IsWon || Board.IsLost)
        {
            isOver = true;
            StartRoutine(LookAndFinish(Board.IsWon));
        }
    }

    /// <summary>After the layout, so that wires end where terminals are.</summary>
    public void LateFrame(float seconds)
    {
        if (player is { IsDestroyed: true })
        {
            Object.Destroy();
            return;
        }
        foreach ((WireConnectionUI view, MusicWireGameNode from, MusicWireGameNode to) in joined) view.Show(from.Rect.OnScreen.Center, to.Rect.OnScreen.Center, ColorOf(from));
        if (taken != null) current.Show(taken.Rect.OnScreen.Center, LooseEnd(taken), ColorOf(taken), isLoose: true);
        else if (sparking is not { IsRunning: true }) current.Hide();
    }

    protected override void OnDisabled()
    {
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
        Board = new WireBoard(kinds.Count, MaxErrors, Random.Shared);
        foreach (Image error in errors) error.Color = rest;
        current = wire.Spawn<WireConnectionUI>(parentOfWires)!;
        for (int row = 0; row < Board.Count; row++)
        {
            AddNode(leftParent, new WireEnd(false, row));
            AddNode(rightParent, new WireEnd(true, row));
        }
        Stage.Interface.Focus.Take(nodes[0].Object.Get<Button>()!);
    }

    void AddNode(SceneObject column, WireEnd end)
    {
        MusicWireGameNode made = node.Spawn<MusicWireGameNode>(column)!;
        made.Object.Name = $"{(end.IsRight ? "right" : "left")} {end.Row + 1}";
        WireKind kind = kinds[Board.PairOf(end)];
        made.Show(this, end, kind.color, kind.sign);
        nodes.Add(made);
    }

    Color ColorOf(MusicWireGameNode at) => kinds[Board.PairOf(at.End)].color;

    /// <summary>In the hand, or with keys and pad wherever the focus is.</summary>
    Vector2 LooseEnd(MusicWireGameNode from)
    {
        if (hand != null) return hand.Position;
        if (Stage.Interface.Focus.Control?.Object.Get<MusicWireGameNode>() is { } at && at != from) return at.Rect.OnScreen.Center;
        return Stage.Input.Device == InputDevice.Keyboard ? Stage.Input.Pointer : from.Rect.OnScreen.Center + new Vector2(from.End.IsRight ? -60 : 60, 0);
    }

    IEnumerator<Wait> Spark(MusicWireGameNode from, MusicWireGameNode to)
    {
        for (float left = SecondsOfSparks; left > 0; left -= Stage.Clock.RealFrameSeconds)
        {
            current.Show(from.Rect.OnScreen.Center, to.Rect.OnScreen.Center, (int)(left * 20) % 2 == 0 ? wrong : Color.White);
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

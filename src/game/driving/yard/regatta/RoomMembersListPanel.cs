namespace Kestrum;

/// <summary>
/// The list beside the regatta's start: who drives along, the player's best round to be sent to friends, and room for theirs.
/// </summary>
public sealed class RoomMembersListPanel : Component, IEveryFrame
{
    const float Reach = 26, Rolls = 15; // metres, km/h
    const int MostFriends = 6;

    public Regatta regatta = null!;

    /// <summary>At the first gate, the way to the list; and the list itself.</summary>
    public SceneObject offer = null!, page = null!;
    public SceneObject rowsParent = null!;
    public Template row = null!;
    public MyButton copyIdBtn = null!, pasteRoomIdBtn = null!, backBtn = null!;
    public PlayerMessages messages = null!;

    readonly List<RowOfMemberOfRoom> rowOfMemberOfRooms = [];

    static GameWorld World => GameWorld.Self;
    static RegattaSaves Saves => RegattaSaves.Of(World.ds);

    public void Open()
    {
        if (page.Active || World.player is not { } player) return;
        player.attention.Take(this, Holds.Mouse);
        page.Active = true;
        Fill();
    }

    public void Close()
    {
        if (!page.Active) return;
        page.Active = false;
        World.player?.attention.GiveBack(this);
    }

    public void EveryFrame(float seconds)
    {
        bool isThere = !regatta.IsPlaying && !page.Active && World is { player: { state.flags.IsInCar: true, car: { } car } } && MathF.Abs(car.Quorv.speed) < Rolls
            && (car.Transform.Position - regatta.gates[0].Transform.Position).XZDistance2() < Reach * Reach;
        if (offer.Active != isThere) offer.Active = isThere;
        if (isThere && Quorv_InputManager.Instance.WantsGate && Stage.Clock.TimeScale > 0) Open();
        else if (page.Active && regatta.IsPlaying) Close();
    }

    protected override void OnStarted()
    {
        copyIdBtn.AddMainCallback(Copy);
        pasteRoomIdBtn.AddMainCallback(Paste);
        backBtn.AddMainCallback(Close);
    }

    protected override void OnDisabled() => Close();

    void Fill()
    {
        int i = 0;
        foreach ((string code, RegattaRound round) in regatta.Known().OrderBy(static known => known.Round.seconds))
        {
            if (i == rowOfMemberOfRooms.Count) rowOfMemberOfRooms.Add(row.Spawn<RowOfMemberOfRoom>(rowsParent)!);
            RowOfMemberOfRoom shown = rowOfMemberOfRooms[i++];
            shown.Object.Active = true;
            shown.SetRow(round, comes: !Saves.away.Contains(code), isFriend: Saves.friends.Contains(code), comes => LetCome(code, comes), () => SendHome(code));
        }
        for (; i < rowOfMemberOfRooms.Count; i++) rowOfMemberOfRooms[i].Object.Active = false;
    }

    static void LetCome(string code, bool comes)
    {
        Saves.away.Remove(code);
        if (!comes) Saves.away.Add(code);
    }

    void SendHome(string code)
    {
        Saves.friends.Remove(code);
        Saves.away.Remove(code);
        Fill();
    }

    void Copy()
    {
        if (Saves.own is { } own) Stage.Interface.Clipboard.Text = own;
        Say(Saves.own == null ? "regatta_no_round" : "regatta_copied");
    }

    void Paste()
    {
        string code = Stage.Interface.Clipboard.Text.Trim();
        if (RoundCode.Read(code) == null) Say("regatta_no_code");
        else if (regatta.Known().Any(known => known.Code == code)) Say("regatta_known");
        else if (Saves.friends.Count >= MostFriends) Say("regatta_full");
        else
        {
            Saves.friends.Add(code);
            Fill();
        }
    }

    void Say(string key)
    {
        messages.ClearQueueAndView();
        messages.PrintLocalized(new PrintMsgArgs(key, 2.5f, 0));
    }
}

/// <summary>Somebody who can drive along.</summary>
public sealed class RowOfMemberOfRoom : Component
{
    public Toggle along = null!;
    public Label playerName = null!, time = null!;
    public MyButton kickBtn = null!;

    Action<bool>? called;

    public void SetRow(RegattaRound round, bool comes, bool isFriend, Action<bool> onCalled, Action onKicked)
    {
        (playerName.Text, time.Text, called) = (round.name, $"{(int)round.seconds / 60}:{round.seconds % 60:00.00}", onCalled);
        along.SetQuietly(comes);
        kickBtn.Object.Active = isFriend;
        kickBtn.OverrideMainCallback(onKicked);
    }

    protected override void OnEnabled() => along.Changed.Add(Tell);
    protected override void OnDisabled() => along.Changed.Remove(Tell);

    void Tell(bool comes) => called?.Invoke(comes);
}

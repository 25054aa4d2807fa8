/*
 * Offers the list to whoever rolls slowly at the start, and keeps the clock paused from Open to
 * Close. The saves hold the rooms, the chosen one and who stays away; the page holds nothing of
 * its own but its rows. So each change of a room goes into the saves first, and Fill then draws
 * the page anew from them. Regatta.Known decides which rounds are listed, and leaves out those who
 * stay away only when a round starts.
 */
namespace Kestrum;

/// <summary>
/// The way into the regatta, beside its start, and its rooms: who drives along in each, the player's best round to be sent to friends, and theirs.
/// </summary>
public sealed class RoomMembersListPanel : Component, IEveryFrame
{
    const float Rolls = 40; // km/h

    public Regatta regatta = null!;

    /// <summary>At the first gate, the way to the list; and the list itself.</summary>
    public SceneObject offer = null!, page = null!;
    public SceneObject rowsParent = null!;
    public Template row = null!;

    /// <summary>Goes through the rooms.</summary>
    public Stepper RoomName = null!;
    public MyButton driveBtn = null!, copyIdBtn = null!, copyRoomBtn = null!, pasteRoomIdBtn = null!, newRoomBtn = null!, renameBtn = null!, closeRoomBtn = null!, backBtn = null!;
    public KickMemberApprovePanel kick = null!;
    public PlayerMessages messages = null!;
    public RegattaPreviewUI preview = null!;

    readonly List<RowOfMemberOfRoom> rowOfMemberOfRooms = [];

    [Handed] readonly GameWorld world = null!;
    RegattaSaves Saves => RegattaSaves.Of(world.ds);

    public void Open()
    {
        if (page.Active || world.player is not { } player) return;
        player.attention.Take(this, Holds.Mouse);
        Stage.Clock.Pause(this); // nobody reads and steers
        page.Active = true;
        preview.Show(regatta, Saves.own is { } own ? RoundCode.Read(own) : null);
        Fill();
    }

    public void Close()
    {
        // OnDisabled comes here too, even if the page was never opened, so the clock and the
        // player's attention are only given back after an Open.
        if (!page.Active) return;
        (page.Active, kick.Object.Active) = (false, false);
        Stage.Clock.GoOn(this);
        world.player?.attention.GiveBack(this);
    }

    public void EveryFrame(float seconds)
    {
        // Reversing counts like driving: -30 km/h is under the limit, -50 is not. An open page
        // takes the offer away, and with it the button that opens.
        bool isThere = !regatta.IsPlaying && regatta.end.IsOver && !page.Active && world is { player: { state.flags.IsInCar: true, car: { } car } } && MathF.Abs(car.Quorv.speed) < Rolls && regatta.IsAtStart(car.Transform.Position);
        if (offer.Active != isThere) offer.Active = isThere;
        if (isThere && Quorv_InputManager.Instance.WantsGate) Open();
    }

    protected override void OnStarted()
    {
        RoomName.Changed.Add(Enter);
        driveBtn.AddMainCallback(Drive);
        copyIdBtn.AddMainCallback(Copy);
        copyRoomBtn.AddMainCallback(CopyRoom);
        newRoomBtn.AddMainCallback(() => AskForName("", OpenRoom));
        // Chosen is not null here, nor for closing, because Fill shows these two buttons only
        // while a room of his own is chosen.
        renameBtn.AddMainCallback(() => AskForName(NameOf(Saves.Chosen!), Rename));
        closeRoomBtn.AddMainCallback(() => kick.AskToClose(NameOf(Saves.Chosen!), CloseRoom));
        pasteRoomIdBtn.AddMainCallback(Paste);
        backBtn.AddMainCallback(Close);
    }

    protected override void OnDisabled() => Close();

    static string NameOf(RegattaRoom room) => room.name != "" ? room.name : RLM.Translate("regatta_friends");

    void Drive()
    {
        // The clock must go on and the mouse be given back before the round is set up.
        Close();
        regatta.Invite();
    }

    void Enter(int room)
    {
        // The stepper counts from 0, the saves from Alone: option 0 is alone, 1 the town, 2 the
        // first room of his own. Fill subtracts the same number again.
        Saves.room = room + RegattaSaves.Alone;
        Fill();
    }

    void OpenRoom(string name)
    {
        Saves.Open(new RegattaRoom { name = name });
        Fill();
    }

    void Rename(string name)
    {
        if (name != "") Saves.Chosen!.name = name;
        Fill();
    }

    void CloseRoom()
    {
        RegattaSaves saves = Saves;
        saves.rooms.Remove(saves.Chosen!);
        // The town's room, one below the number that Paste gives to the first of his own. Set only
        // after the removal, which still needs the chosen room.
        saves.room = 0;
        Fill();
    }

    /// <summary>Whoever goes back without one changes nothing.</summary>
    void AskForName(string before, Action<string> then)
    {
        TextInputUI input = Stage.Content.Template("ui/ask_text").Spawn<TextInputUI>()!;
        input.Object.FindBelow("title")?.Get<Label>()?.Text = RLM.Translate("regatta_room_name");
        input.inputField.SetQuietly(before);
        world.attention?.Take(input, Holds.Everything);
        input.Show(name =>
        {
            world.attention?.GiveBack(input);
            input.Object.Destroy();
            name = RoundCode.CleanName(name.Trim());
            // The answer comes later, when the panel may be gone. The name is tested after
            // trimming, so "  " counts as none.
            if (name != "" && this.IsAlive()) then(name);
        });
    }

    void Fill()
    {
        RegattaSaves saves = Saves;
        RoomName.Options = [RLM.Translate("regatta_alone"), RLM.Translate("regatta_town"), .. saves.rooms.Select(NameOf)];
        // Quietly, because Enter listens to the stepper and would call Fill again.
        RoomName.SetQuietly(saves.room - RegattaSaves.Alone);
        copyIdBtn.Object.Active = saves.own != null;
        copyRoomBtn.Object.Active = saves.Chosen is { } chosen && (saves.own != null || chosen.rounds.Count > 0);
        renameBtn.Object.Active = closeRoomBtn.Object.Active = saves.Chosen != null;
        int i = 0;
        foreach ((string code, RegattaRound round) in regatta.Known().OrderBy(static known => known.Round.seconds))
        {
            // Rows are kept and used again, the fastest round first. After five rounds, three fill
            // rows 0 to 2, and the loop below hides rows 3 and 4.
            if (i == rowOfMemberOfRooms.Count) rowOfMemberOfRooms.Add(row.Spawn<RowOfMemberOfRoom>(rowsParent)!);
            RowOfMemberOfRoom shown = rowOfMemberOfRooms[i++];
            shown.Object.Active = true;
            shown.SetRow(round, comes: !Saves.away.Contains(code), isFriend: saves.Chosen?.rounds.Contains(code) == true, comes => LetCome(code, comes), () => kick.Ask(round.name, () => SendHome(code)));
        }
        for (; i < rowOfMemberOfRooms.Count; i++) rowOfMemberOfRooms[i].Object.Active = false;
    }

    void LetCome(string code, bool comes)
    {
        // Taken out first in either case, so switching somebody off twice does not list him twice.
        Saves.away.Remove(code);
        if (!comes) Saves.away.Add(code);
    }

    void SendHome(string code)
    {
        RegattaSaves saves = Saves;
        saves.Chosen?.rounds.Remove(code);
        // Otherwise he would still stay away when his code is pasted again.
        saves.away.Remove(code);
        Fill();
    }

    void Copy()
    {
        Stage.Interface.Clipboard.Text = Saves.own!;
        Say("regatta_copied");
    }

    void CopyRoom()
    {
        if (Saves.Chosen is not { } room) return;
        // Who sends a room is in it.
        string[] all = Saves.own is { } own && !room.rounds.Contains(own) && room.rounds.Count < RegattaRoom.Most ? [.. room.rounds, own] : [.. room.rounds];
        // A copy is sent, so his own round does not get into the saved room. It is left out if the
        // room is full. A room without a name goes out under the one that the page shows for it.
        Stage.Interface.Clipboard.Text = RoomCode.Write(new RegattaRoom { rounds = [.. all] }, NameOf(room));
        Say("regatta_copied");
    }

    /// <summary>A room becomes one more, a single round comes into the room one is in. Into the town's nobody can: for him there is a new one.</summary>
    void Paste()
    {
        string code = string.Concat(Stage.Interface.Clipboard.Text.Where(static letter => !char.IsWhiteSpace(letter)));
        RegattaSaves saves = Saves;
        if (RoomCode.Read(code) is { } sent)
        {
            // Order and name do not matter: a sent room with rounds B, A is the saved one with A,
            // B, which is then chosen instead of added.
            if (saves.rooms.Find(room => room.rounds.ToHashSet().SetEquals(sent.rounds)) is { } same) saves.room = saves.rooms.IndexOf(same) + 1;
            else saves.Open(sent);
        }
        else if (RoundCode.Read(code) == null) Say("regatta_no_code");
        else if (regatta.Known().Any(known => known.Code == code)) Say("regatta_known");
        else if (saves.Chosen?.rounds.Count >= RegattaRoom.Most) Say("regatta_full");
        else
        {
            // Alone or in the town there is no chosen room, and the test for a full one was false
            // on null. The next line relies on Open having chosen the new room.
            if (saves.Chosen == null) saves.Open(new RegattaRoom());
            saves.Chosen!.rounds.Add(code);
        }
        Fill();
    }

    void Say(string key)
    {
        // The newest answer takes the place of those still waiting.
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

    /// <summary>
    /// Null until the first SetRow, and replaced by each later one, as the same row then stands for
    /// another round.
    /// </summary>
    Action<bool>? called;

    public void SetRow(RegattaRound round, bool comes, bool isFriend, Action<bool> onCalled, Action onKicked)
    {
        (playerName.Text, time.Text, called) = (round.name, UIUtils.GetTimeAsStr(round.seconds), onCalled);
        // Quietly, or filling the row would call LetCome as if the player had switched it.
        along.SetQuietly(comes);
        kickBtn.Object.Active = isFriend;
        kickBtn.OverrideMainCallback(onKicked);
    }

    /// <summary>
    /// Added and removed in pairs, so a row that was hidden and shown again still tells only once.
    /// </summary>
    protected override void OnEnabled() => along.Changed.Add(Tell);
    protected override void OnDisabled() => along.Changed.Remove(Tell);

    void Tell(bool comes) => called?.Invoke(comes);
}

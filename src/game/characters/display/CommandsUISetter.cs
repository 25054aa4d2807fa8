namespace Kestrum;

/// <summary>Shows what the two buttons do, whenever that changes.</summary>
public sealed class CommandsUISetter : Component
{
    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithIcons pictures = null!;

    static readonly Dictionary<ECommand, string> words = Enum.GetValues<ECommand>().ToDictionary(command => command, command => $"command_{command.ToString().ToLowerInvariant()}");
    static readonly string closeWord = "command_close", stopWord = "command_stopengine", removePartWord = "command_uninstall_part", holdPartWord = "command_uninstall_part_held", holdWord = "command_uninstall_held";

    const float Nod = 0.12f, NodSeconds = 0.3f;

    (ECommand Main, ECommand Other, Offer? MainOffer, Offer? OtherOffer, int Kind, bool IsOpen, bool Runs, string Removed, bool IsHeld, string Push) shown = ((ECommand)(-1), default, default, default, default, default, default, "", default, "");
    (Need? First, int Language) shownNeed;

    [Authored] CommandButton interactionBtnMain = null!;
    [Authored] CommandButton interactionBtnOther = null!;
    [Authored] ProperButton otherRow = null!;

    /// <summary>Seen before he presses, and finds that nothing happens: what it takes until a button does something. In grey its word looked broken.</summary>
    [Authored] Label needed = null!;
    [Authored] SceneObject neededPlate = null!;

    /// <summary>Beside it, for whoever only has to walk there.</summary>
    [Authored] SceneObject steps = null!;

    /// <summary>A finger taps what it reads, but not past a page that lies open.</summary>
    public void UseMain()
    {
        if (Reachable is { } player) player.OnMainCommandInput();
    }

    public void UseOther()
    {
        if (Reachable is { } player) player.OnAltCommandInput();
    }

    PlayerController? Reachable => world.player is { } player && player.attention.IsFree(Holds.Mouse) ? player : null;

    /// <summary>The guide may wait for one of them.</summary>
    public void UpdateCommands(PlayerState state, ECommand asked)
    {
        bool goesThere = state is { mainCommand: ECommand.None, commandThere: not ECommand.None };
        interactionBtnMain.BeAsked(asked != ECommand.None && asked == (goesThere ? state.commandThere : state.mainCommand));
        // Where he has a use for what he carries, nobody asks him to put it down.
        interactionBtnOther.BeAsked(asked != ECommand.None && asked == state.otherCommand && (asked != ECommand.Drop || state.mainCommand == ECommand.None));
        // A broken part only has to go, and the button that glows says so. Of what sits below others nobody has asked how to take it off; whoever presses all the same hears it.
        ShowNeeded(goesThere || state.HeldPart is { Flags.broken: true } && asked == ECommand.Drop ? null : state.wayThere ?? state.mainNeed ?? (state is { mainCommand: ECommand.None, otherCommand: not ECommand.Uninstall } ? state.otherNeed : WhatItWaitsFor(state)));
        steps.Active = state.wayThere != null;
        if (state.wasRefused) NodAt();
        state.wasRefused = false;
        bool isOpen = state.entLookAt is MainCarPart { Door.Flags.isOpen: true };
        ECommand main = goesThere ? state.commandThere : state.mainNeed == null ? state.mainCommand : ECommand.None, other = state.otherNeed == null ? state.otherCommand : ECommand.None;
        world.player?.IsOtherTouched = otherRow.IsDown;
        Offer? mainOffer = goesThere ? state.offerThere : state.mainOffer;
        var now = (main, other, mainOffer, state.otherOffer, state.lookAtDoorType, isOpen, world.player is { car.State.engineRunning: true }, WhatElseComesOff(state), other == ECommand.Uninstall && world.player?.TakesOff.IsWantedFor(state.entLookAt) == true, WordHere(state));
        if (now == shown) return;
        shown = now;
        Show(interactionBtnMain, main, mainOffer, state);
        Show(interactionBtnOther, other, state.otherOffer, state);
    }

    /// <summary>No guide leads to music, so whoever finds some on the floor reads before he carries it to the car that something else comes first.</summary>
    Need? WhatItWaitsFor(PlayerState state) =>
        state is { mainCommand: ECommand.Grab, entLookAt: MainCarPart { Flags: { IsMusic: true, IsInstalled: false } } part } && part.IsAlive() ? world.player?.assembler?.NeededToInstall(part) : null;

    void ShowNeeded(Need? first)
    {
        if (shownNeed == (first, RLM.LanguageIndex)) return;
        shownNeed = (first, RLM.LanguageIndex);
        neededPlate.Active = first != null;
        if (first is { } need)
        {
            needed.Text = need.Words;
            PlayerMessages.Self?.StopSaying(need.Words);
        }
    }

    void NodAt()
    {
        Stage.Tweens.Kill(neededPlate);
        neededPlate.Transform.LocalScale = Vector3.One;
        neededPlate.Transform.PunchScale(new Vector3(Nod), NodSeconds, swings: 1);
    }

    void Show(CommandButton button, ECommand command, Offer? offer, PlayerState state)
    {
        button.ShowKey(command == ECommand.ToggleEngine && state.flags.IsInCar ? PlayerSeat.EngineKey : null);
        if (command == ECommand.None) button.Hide();
        else if (offer != null) button.Show(offer.icon, offer.word);
        else if (command == ECommand.Uninstall && shown.Removed != "") button.Show(IconOf(pictures.uiDb, command, state), shown.IsHeld ? holdPartWord : removePartWord, shown.Removed);
        else button.Show(IconOf(pictures.uiDb, command, state), WordOf(command));
    }

    /// <summary>The name above belongs to the first button. Where the second one takes off another thing, it says so itself.</summary>
    static string WhatElseComesOff(PlayerState state) =>
        state is { otherCommand: ECommand.Uninstall, entLookAt: { } seen } && seen.IsAlive() && LookAtTip.MeantByKeys(state) != seen ? seen.ShownName : "";

    /// <summary>A word of its own for what the key does here.</summary>
    string WordHere(PlayerState state) =>
        state.entLookAt is NpcController npc && npc.IsAlive() && world.player?.HasLuggageFor(npc) == true ? words[ECommand.GiveToNpc] : PushOf(state);

    static string PushOf(PlayerState state) => state.entLookAt is MainCarPart { WantsPush: true } part ? part.Fit.push : "";

    string WordOf(ECommand command) => command switch
    {
        ECommand.EnterScrewing or ECommand.TalkWithNpc when shown.Push != "" => shown.Push,
        ECommand.Uninstall when shown.IsHeld => holdWord,
        ECommand.OpenClose when shown.IsOpen => closeWord,
        ECommand.ToggleEngine when shown.Runs => stopWord,
        _ => words[command],
    };

    /// <summary>Doors, lids and tools have icons of their own.</summary>
    public static Sprite? IconOf(UIDB icons, ECommand command, PlayerState state) => command switch
    {
        ECommand.OpenClose => OfKind(icons.openSprites, state.lookAtDoorType),
        ECommand.EnterScrewing when PushOf(state) != "" => icons.CommandIconsMap.GetValueOrDefault(ECommand.Install),
        _ => icons.CommandIconsMap.GetValueOrDefault(command),
    };

    static Sprite? OfKind(List<Sprite> sprites, int kind)
    {
        if (kind >= 0 && kind < sprites.Count) return sprites[kind];
        Clog.LogError($"type >= uiDb.openSprites.Length !  '{kind}' unknown type");
        return null;
    }
}

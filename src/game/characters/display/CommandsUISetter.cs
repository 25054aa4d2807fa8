namespace Kestrum;

/// <summary>Shows what the two buttons do, whenever that changes.</summary>
public sealed class CommandsUISetter : Component
{
    static readonly Dictionary<ECommand, string> words = Enum.GetValues<ECommand>().ToDictionary(command => command, command => $"command_{command.ToString().ToLowerInvariant()}");
    static readonly string closeWord = "command_close";

    (ECommand Main, ECommand Other, Offer? MainOffer, Offer? OtherOffer, int Kind, bool IsOpen) shown = ((ECommand)(-1), default, default, default, default, default);

    [Authored] CommandButton interactionBtnMain = null!;
    [Authored] CommandButton interactionBtnOther = null!;

    static UIDB Icons => GameWorld.Self.uiDb;

    /// <summary>A finger taps what it reads.</summary>
    public void UseMain() => GameWorld.Self.player?.OnMainCommandInput();
    public void UseOther() => GameWorld.Self.player?.OnAltCommandInput();

    /// <summary>The guide may wait for one of them.</summary>
    public void UpdateCommands(PlayerState state, ECommand asked)
    {
        interactionBtnMain.BeAsked(asked != ECommand.None && asked == state.mainCommand);
        interactionBtnOther.BeAsked(asked != ECommand.None && asked == state.otherCommand);
        bool isOpen = state.entLookAt is DoorCarPart { Flags.isOpen: true };
        var now = (state.mainCommand, state.otherCommand, state.mainOffer, state.otherOffer, state.lookAtDoorType, isOpen);
        if (now == shown) return;
        shown = now;
        Show(interactionBtnMain, state.mainCommand, state.mainOffer, state);
        Show(interactionBtnOther, state.otherCommand, state.otherOffer, state);
    }

    void Show(CommandButton button, ECommand command, Offer? offer, PlayerState state)
    {
        if (command == ECommand.None) button.Hide();
        else if (offer != null) button.Show(offer.icon, offer.word);
        else button.Show(IconOf(command, state), command == ECommand.OpenClose && shown.IsOpen ? closeWord : words[command]);
    }

    /// <summary>Doors, lids and tools have icons of their own.</summary>
    public static Sprite? IconOf(ECommand command, PlayerState state) => command switch
    {
        ECommand.OpenClose => OfKind(Icons.openSprites, state.lookAtDoorType),
        _ => Icons.CommandIconsMap.GetValueOrDefault(command),
    };

    static Sprite? OfKind(List<Sprite> sprites, int kind)
    {
        if (kind >= 0 && kind < sprites.Count) return sprites[kind];
        Clog.LogError($"type >= uiDb.openSprites.Length !  '{kind}' unknown type");
        return null;
    }
}

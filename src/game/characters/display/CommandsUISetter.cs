namespace Kestrum;

/// <summary>Shows what the two buttons do, whenever that changes.</summary>
public sealed class CommandsUISetter : Component
{
    [Handed] readonly IWithPlayer world = null!;
    [Handed] readonly IWithIcons pictures = null!;

    static readonly Dictionary<ECommand, string> words = Enum.GetValues<ECommand>().ToDictionary(command => command, command => $"command_{command.ToString().ToLowerInvariant()}");
    static readonly string closeWord = "command_close", stopWord = "command_stopengine";

    (ECommand Main, ECommand Other, Offer? MainOffer, Offer? OtherOffer, int Kind, bool IsOpen, bool Runs) shown = ((ECommand)(-1), default, default, default, default, default, default);

    [Authored] CommandButton interactionBtnMain = null!;
    [Authored] CommandButton interactionBtnOther = null!;

    /// <summary>Seen before he presses, and finds that nothing happens.</summary>
    [Authored] SceneObject tooFar = null!, across = null!;

    /// <summary>A finger taps what it reads.</summary>
    public void UseMain() => world.player?.OnMainCommandInput();
    public void UseOther() => world.player?.OnAltCommandInput();

    /// <summary>The guide may wait for one of them.</summary>
    public void UpdateCommands(PlayerState state, ECommand asked)
    {
        interactionBtnMain.BeAsked(asked != ECommand.None && asked == state.mainCommand);
        interactionBtnOther.BeAsked(asked != ECommand.None && asked == state.otherCommand);
        if (tooFar.Active != (state is { isTooFar: true, isAcross: false })) tooFar.Active = !tooFar.Active;
        if (across.Active != state.isAcross) across.Active = state.isAcross;
        bool isOpen = state.entLookAt is DoorCarPart { Flags.isOpen: true };
        var now = (state.mainCommand, state.otherCommand, state.mainOffer, state.otherOffer, state.lookAtDoorType, isOpen, world.player is { car.State.engineRunning: true });
        if (now == shown) return;
        shown = now;
        Show(interactionBtnMain, state.mainCommand, state.mainOffer, state);
        Show(interactionBtnOther, state.otherCommand, state.otherOffer, state);
    }

    void Show(CommandButton button, ECommand command, Offer? offer, PlayerState state)
    {
        if (command == ECommand.None) button.Hide();
        else if (offer != null) button.Show(offer.icon, offer.word);
        else button.Show(IconOf(pictures.uiDb, command, state), WordOf(command));
    }

    string WordOf(ECommand command) => command switch
    {
        ECommand.OpenClose when shown.IsOpen => closeWord,
        ECommand.ToggleEngine when shown.Runs => stopWord,
        _ => words[command],
    };

    /// <summary>Doors, lids and tools have icons of their own.</summary>
    public static Sprite? IconOf(UIDB icons, ECommand command, PlayerState state) => command switch
    {
        ECommand.OpenClose => OfKind(icons.openSprites, state.lookAtDoorType),
        _ => icons.CommandIconsMap.GetValueOrDefault(command),
    };

    static Sprite? OfKind(List<Sprite> sprites, int kind)
    {
        if (kind >= 0 && kind < sprites.Count) return sprites[kind];
        Clog.LogError($"type >= uiDb.openSprites.Length !  '{kind}' unknown type");
        return null;
    }
}

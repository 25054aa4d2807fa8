namespace Kestrum;

/// <summary>Beside the roll-up door: one key opens and closes it.</summary>
public sealed class GarageDoorUI : Component, IEveryFrame
{
    [Handed] readonly IWithWorkshop world = null!;
    [Authored] SceneObject button = null!;
    [Authored] LocalizedTextPrinter word = null!;

    public Key key = Key.O, pad = Key.CrossRight;

    bool? shownOpen;

    public void Use()
    {
        if (world is { player: { } player, assemblingScene.garageDoors: { isBlocked: false } gate }) player.QueueCommand(gate.State ? ECommand.CloseGarageDoors : ECommand.OpenGarageDoors);
    }

    public void EveryFrame(float seconds)
    {
        if (world is not { player: { } player, assemblingScene.garageDoors: { } gate }) return;
        bool isNear = !gate.isBlocked && !WorldState.IsDialogue && player.state is { flags: { CloseToGarageDoors: true, IsInCar: false }, mainCommand: not ECommand.OpenClose };
        if (button.Active != isNear) button.Active = isNear;
        if (!isNear) return;
        if (gate.State != shownOpen) word.TranslatePrintNow(word.textIdOnAwake = gate.State ? "command_closegaragedoors" : "command_opengaragedoors");
        shownOpen = gate.State;
        if (Stage.Input.WasPressed(key) || Stage.Input.WasPressed(pad)) Use();
    }
}

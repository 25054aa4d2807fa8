namespace Kestrum;

/// <summary>Beside the roll-up door: one key opens and closes it.</summary>
public sealed class GarageDoorUI : Component, IEveryFrame
{
    [Handed] readonly IWithWorkshop world = null!;
    [Authored] SceneObject button = null!;
    [Authored] LocalizedTextPrinter word = null!;

    public Key key = Key.O, pad = Key.CrossRight;

    /// <summary>The cosine of 50 degrees, and in meters, from where all he sees is the door: whoever looks elsewhere has other things to read. The key works all the same.</summary>
    const float Ahead = 0.64f, Before = 3;

    bool? shownOpen;

    public void Use()
    {
        if (world is { player: { } player, assemblingScene.garageDoors: { isBlocked: false } gate }) player.QueueCommand(gate.State ? ECommand.CloseGarageDoors : ECommand.OpenGarageDoors);
    }

    public void EveryFrame(float seconds)
    {
        if (world is not { player: { } player, assemblingScene.garageDoors: { } gate }) return;
        bool isNear = !gate.isBlocked && !WorldState.IsDialogue && player.state is { flags: { CloseToGarageDoors: true, IsInCar: false }, mainCommand: not ECommand.OpenClose };
        bool isSeen = isNear && (Stage.Input.Device == InputDevice.Touch || LooksAt(gate.Transform.Position - player.Transform.Position, player.Transform.Forward));
        if (button.Active != isSeen) button.Active = isSeen;
        if (!isNear) return;
        if (gate.State != shownOpen) word.TranslatePrintNow(word.textIdOnAwake = gate.State ? "command_closegaragedoors" : "command_opengaragedoors");
        shownOpen = gate.State;
        if (Stage.Input.WasPressed(key) || Stage.Input.WasPressed(pad)) Use();
    }

    static bool LooksAt(Vector3 way, Vector3 look) => Vector3.Dot(Vector3.Normalize(way with { Y = 0 }), Vector3.Normalize(look with { Y = 0 })) > (way.XZDistance2() < Before * Before ? 0 : Ahead);
}

namespace Kestrum;

/// <summary>Lets a driver before the roll-up door open it without getting out, and shut it behind him.</summary>
public sealed class GateFromSeat : Component, IEveryFrame
{
    const float Reach = 11; // metres from the middle of the door

    [Handed] readonly GameWorld world = null!;

    public SceneObject offer = null!;
    public LocalizedTextPrinter word = null!;

    bool? shownOpen;

    // What he looks at has the same key, such as a door, and so had the way in: until the engine runs, one press too many opens nothing.
    GarageDoorView? Gate => world is { player.state: { flags.IsInCar: true, mainCommand: ECommand.None }, assemblingScene.garageDoors: { isBlocked: false } gate } && gate.IsAlive() ? gate : null;

    public void Use()
    {
        if (Gate is not { } gate) return;
        if (gate.State) gate.Close();
        else gate.Open();
    }

    public void EveryFrame(float seconds)
    {
        bool isNear = !WorldState.IsDialogue && Gate is { } gate && world.mainCarView is { } car && (car.Transform.Position - gate.approachPoint.Position).XZDistance2() < Reach * Reach
            && !(gate.State && car.State.isInsideGarage); // the key that opens it, pressed twice, would shut it before him
        if (offer.Active != isNear) offer.Active = isNear;
        if (!isNear) return;
        if (Gate!.State != shownOpen) word.TranslatePrintNow(word.textIdOnAwake = Gate.State ? "command_closegaragedoors" : "command_opengaragedoors");
        shownOpen = Gate.State;
        if (Quorv_InputManager.Instance.WantsGate) Use();
    }
}

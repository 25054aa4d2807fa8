namespace Kestrum;

/// <summary>A tool hangs at it: whoever looks at the machine means that, wherever he has left it.</summary>
public sealed class MachineOfTool : Usable
{
    public Tool tool = null!;

    public override Entity? FindMeantBy(PlayerController player) => player.state.entHeldMain == tool ? null : tool;
    public override void Use(PlayerController player) => player.Hands.PutIntoHand(tool);
}

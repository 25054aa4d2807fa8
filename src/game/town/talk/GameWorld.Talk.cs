/*
 * Starts talks through one dialogue substate, reused for each of them.
 */
namespace Kestrum;

public sealed partial class GameWorld
{
    public ActionsSystem actionsSystem => field ??= new ActionsSystem(this);

    readonly SubstateDialogue subStateDialogue = new();

    /// <summary>One talk at a time.</summary>
    public void StartDialogue(NpcController npc)
    {
        if (WorldState.IsDialogue) return;
        // Must precede Enter, which reads there whom the talk is with.
        interactWithNpc = npc;
        Stage.Current.Tasks.Forget(subStateDialogue.Enter(this, static () => { }));
    }
}

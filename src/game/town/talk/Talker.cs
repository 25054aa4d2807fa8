/*
 * Picks the talk that a person offers: Choose hands over the first configured entry that fits, or
 * else the default, and Begin starts the dialogue.
 */
namespace Kestrum;

/// <summary>Everybody in town has something to say: about a quest, or about the weather.</summary>
[Needs<NpcController>]
public sealed class Talker : Component, ITalker
{
    [Handed] readonly GameWorld world = null!;
    NpcController person => field ??= Object.Get<NpcController>()!;

    public void Choose()
    {
        if (person.npcState.hasScriptedDialogue) return;
        // The order in the config decides. An entry of the past also needs the person's nameId
        // among the known KindWords.
        foreach (DialogueEntry entry in person.config.TalksIn(Stage.Content))
            if (entry.conditions.CheckAllConditionsDone(world, person) && (!entry.IsOfPast || world.ds.GetOrLoad<KindWords>().known.Contains(person.nameId)))
            {
                person.npcState.Offer(entry.tree);
                return;
            }
        person.npcState.Offer(person.config.defaultDialogueEntry.tree);
    }

    public void Begin() => world.StartDialogue(person);
}

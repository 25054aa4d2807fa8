/*
 * Commands that put the town's people into a wanted situation: talking, knocked over, riding,
 * dancing or at work. Those that take a person look him up by entityUID through Find, and People
 * offers the same UIDs of those alive. What is missing, be it person, car or assistant, ends the
 * command with a DemoFailure.
 */
namespace Kestrum;

[Cheats("Town", "assistant")]
sealed class PeopleCheats(GameWorld world)
{
    IEnumerable<string> People => world.npcs.Where(npc => npc.IsAlive()).Select(npc => npc.entityUID);

    /// <summary>From wherever the player stands.</summary>
    public void TalkWith([OneOf(nameof(People))] string person) => world.StartDialogue(Find(person));

    /// <summary>Before him, or so many degrees round him.</summary>
    public void StandBefore([OneOf(nameof(People))] string person, float aside = 0, float away = 1.6f)
    {
        Transform at = Find(person).Transform;
        // Turns his forward direction about the vertical: 0 degrees is before his face, 180 behind
        // his back. The player looks along the reverse, so towards him either way.
        Vector3 way = Vector3.Transform(at.Forward, Quaternion.CreateFromAxisAngle(Vector3.UnitY, aside * MathF.PI / 180));
        world.player!.SetPoint(at.Position + way * away, (-way).LookRotation());
    }

    public void KnockOver([OneOf(nameof(People))] string person) => Find(person).FallFromCollision(world.player!.Transform.Position);

    /// <summary>Into the player's car, and out again.</summary>
    public void GetInOrOut([OneOf(nameof(People))] string person)
    {
        NpcController npc = Find(person);
        CarView car = world.mainCarView ?? throw new DemoFailure("there is no car");
        if (npc.npcState.Flags.IsInCar) npc.npcState.StageExitFromCar(car);
        else npc.npcState.StageSitIntoCar(car);
        npc.DialogueEnd();
    }

    /// <summary>As if the car's radio shook the doors.</summary>
    public bool LoudMusic
    {
        get => world.Data.gpd.musicSaves.IsPlaying;
        // 2 lies above the 1 that CarGirl needs to begin dancing; switching off clears both
        // values.
        set => (world.Data.gpd.musicSaves.IsPlaying, world.Data.gpd.musicSaves.CurrentTotalPowerVolume) = (value, value ? 2 : 0);
    }

    /// <summary>Benno, without a sponsor.</summary>
    public void FiveParts() => (world.assistantAI ?? throw new DemoFailure("Benno is not here")).StartWorking(5);

    NpcController Find(string person) => world.npcs.Find(npc => npc.IsAlive() && npc.entityUID == person) ?? throw new DemoFailure($"there is no '{person}'");
}

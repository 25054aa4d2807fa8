namespace Kestrum;

[Cheats("Town", "assistant")]
static class PeopleCheats
{
    static GameWorld World => GameWorld.Self;
    static IEnumerable<string> People => World.npcs.Where(npc => npc.IsAlive()).Select(npc => npc.entityUID);

    /// <summary>From wherever the player stands.</summary>
    public static void TalkWith([OneOf(nameof(People))] string person) => World.StartDialogue(Find(person));

    public static void KnockOver([OneOf(nameof(People))] string person) => Find(person).FallFromCollision(World.player!.Transform.Position);

    /// <summary>Into the player's car, and out again.</summary>
    public static void GetInOrOut([OneOf(nameof(People))] string person)
    {
        NpcController npc = Find(person);
        CarView car = World.mainCarView ?? throw new DemoFailure("there is no car");
        if (npc.npcState.Flags.IsInCar) npc.npcState.StageExitFromCar(car);
        else npc.npcState.StageSitIntoCar(car);
        npc.DialogueEnd();
    }

    /// <summary>As if the car's radio shook the doors.</summary>
    public static bool LoudMusic
    {
        get => World.Data.gpd.musicSaves.IsPlaying;
        set => (World.Data.gpd.musicSaves.IsPlaying, World.Data.gpd.musicSaves.CurrentTotalPowerVolume) = (value, value ? 2 : 0);
    }

    /// <summary>Benno, without a sponsor.</summary>
    public static void FiveParts() => (World.assistantAI ?? throw new DemoFailure("Benno is not here")).StartWorking();

    static NpcController Find(string person) => World.npcs.Find(npc => npc.IsAlive() && npc.entityUID == person) ?? throw new DemoFailure($"there is no '{person}'");
}

namespace Kestrum;

/// <summary>A new level is worth a word, once, wherever the player first hears of it.</summary>
public static class LevelNews
{
    /// <summary>Only the town knows who has work for whoever has got this far. The level is counted from 0; null when nobody new has.</summary>
    public static Func<GameWorld, int, string?> WhoAsks { get; set; } = static (_, _) => null;

    /// <summary>He has not heard of his level yet. An older garage knows nothing of that, and is left in peace.</summary>
    public static bool AreThere(GameWorld world)
    {
        LevelKnown known = world.ds.GetOrLoad<LevelKnown>();
        if (known.level < 0) known.level = world.Data.gpd.playerLevel;
        return world.Data.gpd.playerLevel > known.level;
    }

    /// <summary>What has filled the bar since the player last saw it.</summary>
    public static float TakeGained(GameWorld world)
    {
        LevelKnown known = world.ds.GetOrLoad<LevelKnown>();
        float now = world.Data.gpd.playerExp, gained = known.experience < 0 ? 0 : now - known.experience;
        known.experience = now;
        return gained;
    }

    /// <returns>What is new, for who shows the level itself.</returns>
    public static string Tell(GameWorld world)
    {
        world.ds.GetOrLoad<LevelKnown>().level = world.Data.gpd.playerLevel;
        return Words(world);
    }

    /// <summary>For who does not know yet whether he will read them.</summary>
    public static string Words(GameWorld world) => WhoAsks(world, world.Data.gpd.playerLevel) is { } person ? RLM.TranslateInsert("level_job", person) : RLM.Translate("level_about");
}

/// <summary>The last level that the player was told of, and how full he saw its bar; -1 when nobody ever has.</summary>
[SavedAs("Kestrum.LevelKnown")]
public sealed class LevelKnown
{
    public int level = -1;
    public float experience = -1;
}

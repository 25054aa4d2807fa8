/*
 * Carries a race chosen by chapter, level and number, and finds the scene to load for it.
 */
namespace Kestrum;

/// <summary>A race that the command line asks for.</summary>
public sealed record RaceForNow(int Chapter, int Level, int Race, bool DrivesItself)
{
    public static string SceneOf(Content content, int[] race)
    {
        List<ChapterMeta> chapters = content.Asset<CareerDb>(CareerDb.File).chapters;
        // Exactly three numbers counted from 0 are needed; each is compared before it serves as an
        // index for the next, so the order matters.
        if (race is not [var chapter, var level, var number] || chapter >= chapters.Count || level >= chapters[chapter].levels.Count || number >= chapters[chapter].levels[level].raceMetas.Count)
            throw new ContentException($"there is no race {string.Join('/', race)}; the last one is {chapters.Count - 1}/{chapters[^1].levels.Count - 1}/{chapters[^1].levels[^1].raceMetas.Count - 1}");
        return CareerRaces.SceneOf(chapters[chapter].levels[level].raceMetas[number]);
    }
}

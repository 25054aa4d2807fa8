/*
 * Holds the career's definition and finds the current race in it by the same three indices that
 * CareerData uses for its records, so both must keep one order.
 */
namespace Kestrum;

/// <summary>All races of the career, in their order.</summary>
public sealed class CareerDb : Asset
{
    public const string File = "career/career", Folder = "career", Level = "career/level_";

    public LevelMeta tutorialLevel = null!;
    public List<ChapterMeta> chapters = [];

    public RaceMeta GetCurrentRaceMeta(CareerData data) => GetRaceMeta(this, data);
    public static RaceMeta GetRaceMeta(CareerDb careerMeta, CareerData careerData) => careerMeta.chapters[careerData.chapterIndex].levels[careerData.levelIndex].raceMetas[careerData.raceIndex];
}

namespace Kestrum;

/// <summary>Keeps what is saved of the career as long as the career itself.</summary>
public static class CareerDataService
{
    /// <summary>Gives everything that the career has a record, however old the save is; what is there stays as it is.</summary>
    public static void AddSavesIfMissing(CareerData data, CareerDb metaDb)
    {
        Grow(data.chapters, metaDb.chapters.Count);
        foreach ((ChapterMeta chapter, CareerChapter saved) in metaDb.chapters.Zip(data.chapters))
        {
            Grow(saved.levels, chapter.levels.Count);
            foreach ((LevelMeta level, LevelData records) in chapter.levels.Zip(saved.levels)) Grow(records.races, level.raceMetas.Count);
        }

        static void Grow<T>(List<T> records, int count) where T : new()
        {
            while (records.Count < count) records.Add(new T());
        }
    }
}

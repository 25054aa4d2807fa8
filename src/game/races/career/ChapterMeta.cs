namespace Kestrum;

[Authored]
public sealed class ChapterMeta
{
    public string chapterName = "";
    public List<LevelMeta> levels = [];
}

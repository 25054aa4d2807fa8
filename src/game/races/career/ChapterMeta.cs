namespace Kestrum;

/// <summary>A part of the career, which is a row of hosts.</summary>
[Authored]
public sealed class ChapterMeta
{
    public string chapterName = "";
    public List<LevelMeta> levels = [];
}

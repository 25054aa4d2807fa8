using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>The game's own content, as the players get it. Reading its models takes a while, so those who run one after the other share it.</summary>
static class GameContent
{
    static readonly Lazy<Content> shared = new(Open);

    public static Content Shared => shared.Value;

    public static Content Open()
    {
        var content = new Content(Kestrum.ContentFolder.Find(), Kestrum.ContentFolder.Code);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        return content;
    }
}

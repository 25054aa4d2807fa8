using Kestrum.Platform;

namespace Kestrum.Tests;

/// <summary>The game's own content, as the players get it.</summary>
static class GameContent
{
    public static Content Open()
    {
        var content = new Content(Kestrum.ContentFolder.Find(), typeof(Game).Assembly);
        Drawing.Register(content);
        Interface.Register(content);
        Mixer.Register(content);
        return content;
    }
}

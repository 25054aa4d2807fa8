using System.Reflection;

namespace Kestrum;

static class ContentFolder
{
    /// <summary>Whose classes the content can name: the game's and those of the floors below it.</summary>
    public static readonly Assembly[] Code = [typeof(Game).Assembly, typeof(Quorv).Assembly, typeof(Clog).Assembly];

    const string Name = "content";

    /// <summary>Beside the program in a finished game; above it while one works on it, so that changes show at once.</summary>
    public static string Find()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (Directory.Exists(Path.Combine(folder.FullName, Name, "scenes")))
                return Path.Combine(folder.FullName, Name);
        throw new ContentException($"the folder '{Name}' is missing beside the program; fetch the game anew");
    }
}

using System.Text.RegularExpressions;

namespace Kestrum;

/// <summary>Shapes lie in content/shapes, where every scene can use them.</summary>
static partial class ShapeFile
{
    public static bool IsName(string name) => Name().IsMatch(name);

    /// <summary>The trouble is the key of a text, or the text itself.</summary>
    public static bool TryWrite(string name, MBData data, out string trouble)
    {
        trouble = "";
        try
        {
            string folder = Path.Combine(ContentFolder.Find(), "shapes"), file = Path.Combine(folder, $"{name}.jsonc");
            Directory.CreateDirectory(folder);
            File.WriteAllText($"{file}.new", ShapeText.Of(data));
            File.Move($"{file}.new", file, overwrite: true);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            trouble = exception.Message;
            return false;
        }
    }

    /// <summary>As it lies on disk now. Null when it is broken; then the trouble tells where.</summary>
    public static MBData? Read(Content content, string name, out string trouble)
    {
        int before = content.Mistakes.Count;
        try
        {
            content.Reload($"shapes/{name}");
            CustomMeshBuilder? read = content.Template($"shapes/{name}").Root.Get<CustomMeshBuilder>();
            trouble = content.Mistakes.Count > before ? $"{content.Mistakes[before]}" : read == null ? "shape_none_in_it" : "";
            return trouble == "" ? RecordText.Copy(read!.currentData) : null;
        }
        catch (ContentException exception)
        {
            trouble = exception.Message;
            return null;
        }
    }

    [GeneratedRegex("^[a-z0-9_]{1,40}$")] private static partial Regex Name();
}

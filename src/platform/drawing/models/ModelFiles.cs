namespace Kestrum.Platform;

/// <summary>The files of one model while it is read. Models of a family, such as "car_saloon" and "car_coupe", share one with what they have in common.</summary>
sealed class ModelFiles : IDisposable
{
    readonly Dictionary<string, MappedFile> open = [];

    public static string FamilyOf(string file) => Path.Combine(Path.GetDirectoryName(file)!, Path.GetFileName(file).Split('_', '.')[0]);

    public GltfModel Read(string file) => new(Bytes(file), beside => Bytes(Path.Combine(Path.GetDirectoryName(file)!, beside)));

    public void Dispose()
    {
        foreach (IDisposable file in open.Values) file.Dispose();
    }

    ReadOnlyMemory<byte> Bytes(string file)
    {
        if (!open.TryGetValue(file, out MappedFile? known)) known = open[file] = new MappedFile(file);
        return known.Memory;
    }
}

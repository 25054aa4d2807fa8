namespace Kestrum.Platform;

/// <summary>Opens model files. Models of a family, such as "car_saloon" and "car_coupe", share a file with what they have in common.</summary>
static class ModelFiles
{
    static readonly SharedFiles<byte[]> shared = new(File.ReadAllBytes);

    public static string FamilyOf(string file) => Path.Combine(Path.GetDirectoryName(file)!, Path.GetFileName(file).Split('_', '.')[0]);

    public static GltfModel Open(string file) => new(File.ReadAllBytes(file), beside => shared.Of(Path.Combine(Path.GetDirectoryName(file)!, beside)));
}

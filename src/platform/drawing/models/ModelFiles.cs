using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Kestrum.Platform;

/// <summary>Opens model files. Models of a family, such as "car_saloon" and "car_coupe", share a file with what they have in common.</summary>
static class ModelFiles
{
    static readonly SharedFiles<byte[]> shared = new(File.ReadAllBytes);

    public static string FamilyOf(string file) => Path.Combine(Path.GetDirectoryName(file)!, Path.GetFileName(file).Split('_', '.')[0]);

    public static ModelRoot Open(string file)
    {
        string folder = Path.GetDirectoryName(file)!, name = Path.GetFileName(file);
        ReadContext context = ReadContext.Create(beside => beside == name ? File.ReadAllBytes(file) : shared.Of(Path.Combine(folder, beside)));
        context.Validation = ValidationMode.Skip;
        return context.ReadSchema2(name);
    }
}

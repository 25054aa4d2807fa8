namespace Kestrum.Platform;

/// <summary>Pictures of one size that a surface is mixed from, such as the sorts of ground.</summary>
public sealed class TextureSet : Asset
{
    public List<Texture> Pictures = [];

    internal GpuTexture? OnCard { get; set; }
}

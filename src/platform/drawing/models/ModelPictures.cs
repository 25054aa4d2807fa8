using System.Buffers.Binary;
using System.Security.Cryptography;

namespace Kestrum.Platform;

/// <summary>The pictures inside all models. Many bring the same ones, which are there once.</summary>
sealed class ModelPictures
{
    readonly Dictionary<UInt128, WeakReference<Texture>> known = [];

    /// <summary>The name is for messages. May run on any thread.</summary>
    public Texture Of(string name, ReadOnlyMemory<byte> encoded, PictureUse use)
    {
        Span<byte> hash = stackalloc byte[SHA256.HashSizeInBytes];
        SHA256.HashData(encoded.Span, hash);
        // Cards keep the same picture in another way when it is used for something else.
        UInt128 key = BinaryPrimitives.ReadUInt128LittleEndian(hash) + (uint)use;
        lock (known)
        {
            if (known.TryGetValue(key, out WeakReference<Texture>? one) && one.TryGetTarget(out Texture? texture)) return texture;
            texture = Texture.Load(name, encoded.ToArray());
            known[key] = new WeakReference<Texture>(texture);
            return texture;
        }
    }
}

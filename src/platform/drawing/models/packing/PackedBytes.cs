using System.Security.Cryptography;

namespace Kestrum.Platform;

/// <summary>What a run of bytes is for; each kind lies together in a file. The step leads from one corner to the next.</summary>
readonly record struct PackedKind(int Target, int Step)
{
    public const int Corners = 34962, Triangles = 34963;
    public static readonly PackedKind Picture = default, List = new(0, 4);
}

/// <summary>A run of bytes that notes point to. Equal ones are the same.</summary>
sealed class PackedBytes(PackedKind kind, byte[] bytes) : IEquatable<PackedBytes>
{
    readonly UInt128 hash = BitConverter.ToUInt128(SHA256.HashData(bytes));

    public PackedKind Kind => kind;
    public ReadOnlySpan<byte> Bytes => bytes;
    public int Length => bytes.Length;

    public bool Equals(PackedBytes? other) => other != null && other.hash == hash && other.Kind == kind;
    public override bool Equals(object? other) => Equals(other as PackedBytes);
    public override int GetHashCode() => HashCode.Combine(hash, kind);
}

using System.Numerics;

namespace Kestrum.Platform;

/// <summary>What one slot of a mesh adds to a <see cref="Skin"/>, and how its places lead to those of the whole thing.</summary>
public readonly record struct SkinPiece(Mesh Mesh, string Slot, Matrix4x4 ToWhole);

/// <summary>
/// The outside of a thing of many meshes that share one picture, such as all panels of a car. What sticks on it runs on
/// from one to the next, however each is unwrapped.
/// </summary>
public sealed class Skin
{
    readonly List<UnwrappedMesh.Corner> corners = [];
    UnwrappedMesh? onCard;

    /// <summary>Takes a while, and may run on any thread.</summary>
    public Skin(IEnumerable<SkinPiece> pieces)
    {
        foreach (SkinPiece piece in pieces)
            foreach (UnwrappedMesh.Corner corner in UnwrappedMesh.Unwrap(piece.Mesh, piece.Slot))
                corners.Add(corner with { Position = Vector3.Transform(corner.Position, piece.ToWhole) });
    }

    internal IReadOnlyList<UnwrappedMesh.Corner> Corners => corners;

    internal UnwrappedMesh On(Gpu gpu) => onCard ??= new UnwrappedMesh(gpu, "", corners);
}

/// <summary>A picture on a <see cref="Skin"/>. It lies flat where its middle is, and follows the surface from there.</summary>
public struct Sticker
{
    public Texture Picture;

    /// <summary>Its middle, which way it faces, and where its upper side is; all seen from the whole thing.</summary>
    public Vector3 Place, Normal, Up;

    /// <summary>In metres. A negative width mirrors it.</summary>
    public Vector2 Size;
    public Color Tint;

    /// <summary>Light round the rim of what it shows; its opacity is the strength. The width is in metres.</summary>
    public Color Glow;
    public float GlowWidth;

    /// <summary>Round the middle; nothing of it lies farther away.</summary>
    public readonly float Reach => Size.Length() / 2 + (Glow.A > 0 ? GlowWidth : 0);
}

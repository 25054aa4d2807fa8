using System.Numerics;
using System.Runtime.InteropServices;

namespace Kestrum.Platform;

/// <summary>What one slot of a mesh adds to a <see cref="Skin"/>, and how its places lead to those of the whole thing.</summary>
public readonly record struct SkinPiece(Mesh Mesh, string Slot, Matrix4x4 ToWhole);

/// <summary>
/// The outside of a thing of many meshes that share one picture, such as all panels of a car. What sticks on it runs on
/// from one to the next, however each is unwrapped.
/// </summary>
public sealed class Skin
{
    // Triangles that follow each other mostly lie side by side, and a ray passes nearly all such groups.
    const int Neighbors = 32;

    readonly List<UnwrappedMesh.Corner> corners = [];
    readonly Vector4[] balls, neighborhoods;
    UnwrappedMesh? onCard;

    /// <summary>Takes a while, and may run on any thread.</summary>
    public Skin(IEnumerable<SkinPiece> pieces)
    {
        foreach (SkinPiece piece in pieces)
            foreach (UnwrappedMesh.Corner corner in UnwrappedMesh.Unwrap(piece.Mesh, piece.Slot))
                corners.Add(corner with { Position = Vector3.Transform(corner.Position, piece.ToWhole) });
        balls = UnwrappedMesh.BallsOf(corners);
        neighborhoods = [.. balls.Chunk(Neighbors).Select(Around)];
    }

    /// <summary>Where a ray meets its outer side first. The direction has a length of one.</summary>
    public bool Meet(Vector3 from, Vector3 way, out SkinHit hit)
    {
        (float nearest, int met, float right, float down) = (float.MaxValue, -1, 0, 0);
        ReadOnlySpan<UnwrappedMesh.Corner> all = CollectionsMarshal.AsSpan(corners);
        for (int i = 0; i < balls.Length; i++)
        {
            if (i % Neighbors == 0 && !Comes(from, way, neighborhoods[i / Neighbors]))
            {
                i += Neighbors - 1;
                continue;
            }
            if (!Comes(from, way, balls[i])) continue;
            Vector3 a = all[i * 3].Position, b = all[i * 3 + 1].Position - a, c = all[i * 3 + 2].Position - a, across = Vector3.Cross(way, c);
            float size = Vector3.Dot(b, across);
            if (size is > -1e-10f and < 1e-10f || Vector3.Dot(Vector3.Cross(b, c), way) >= 0) continue;
            Vector3 offset = from - a, turned = Vector3.Cross(offset, b);
            float u = Vector3.Dot(offset, across) / size, v = Vector3.Dot(way, turned) / size, far = Vector3.Dot(c, turned) / size;
            if (u >= 0 && v >= 0 && u + v <= 1 && far > 0 && far < nearest) (nearest, met, right, down) = (far, i, u, v);
        }
        hit = default;
        if (met < 0) return false;
        UnwrappedMesh.Corner first = all[met * 3], second = all[met * 3 + 1], third = all[met * 3 + 2];
        Vector3 place = from + way * nearest, facing = Vector3.Cross(second.Position - first.Position, third.Position - first.Position);
        (Vector3 normal, float cover) = Feel(place, Vector3.Normalize(facing));
        hit = new SkinHit(place, normal, first.Place + (second.Place - first.Place) * right + (third.Place - first.Place) * down, cover);
        return true;
    }

    /// <summary>The place that shows this one of the picture.</summary>
    public bool Find(Vector2 texturePlace, out SkinHit hit)
    {
        hit = default;
        for (int i = 0; i < corners.Count; i += 3)
        {
            Vector2 b = corners[i + 1].Place - corners[i].Place, c = corners[i + 2].Place - corners[i].Place, at = texturePlace - corners[i].Place;
            float size = b.X * c.Y - b.Y * c.X, u = (at.X * c.Y - at.Y * c.X) / size, v = (b.X * at.Y - b.Y * at.X) / size;
            if (!(u >= 0 && v >= 0 && u + v <= 1)) continue;
            Vector3 a = corners[i].Position, right = corners[i + 1].Position - a, down = corners[i + 2].Position - a, facing = Vector3.Cross(right, down);
            // A rim has no surface of its own.
            if (facing.LengthSquared() < 1e-14f) continue;
            Vector3 place = a + right * u + down * v;
            (Vector3 normal, float cover) = Feel(place, Vector3.Normalize(facing));
            hit = new SkinHit(place, normal, texturePlace, cover);
            return true;
        }
        return false;
    }

    /// <summary>Which way it faces for a flat hand, which does not follow every bead, and how much of that hand it fills.</summary>
    (Vector3 Normal, float Cover) Feel(Vector3 place, Vector3 facing)
    {
        const float Hand = 0.08f;
        Vector3 sum = facing * 1e-4f;
        for (int i = 0; i < balls.Length; i++)
        {
            if (i % Neighbors == 0 && !IsNear(place, Hand, neighborhoods[i / Neighbors]))
            {
                i += Neighbors - 1;
                continue;
            }
            if (!IsNear(place, Hand, balls[i])) continue;
            Vector3 a = corners[i * 3].Position, area = Vector3.Cross(corners[i * 3 + 1].Position - a, corners[i * 3 + 2].Position - a) / 2;
            float size = area.Length(), most = MathF.PI * Hand * Hand;
            // Large triangles reach far beyond the hand.
            if (Vector3.Dot(area, facing) > 0.5f * size) sum += size > most ? area * (most / size) : area;
        }
        return (Vector3.Normalize(sum), sum.Length() / (MathF.PI * Hand * Hand));
    }

    static Vector4 Around(Vector4[] balls)
    {
        const float Rounding = 1.001f;
        (Vector3 low, Vector3 high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (Vector4 ball in balls) (low, high) = (Vector3.Min(low, ball.AsVector3() - new Vector3(ball.W)), Vector3.Max(high, ball.AsVector3() + new Vector3(ball.W)));
        return new Vector4((low + high) / 2, Vector3.Distance(low, high) / 2 * Rounding);
    }

    static bool Comes(Vector3 from, Vector3 way, Vector4 ball)
    {
        Vector3 middle = ball.AsVector3() - from;
        float along = Vector3.Dot(middle, way);
        return middle.LengthSquared() - along * along <= ball.W * ball.W;
    }

    static bool IsNear(Vector3 place, float reach, Vector4 ball) => Vector3.DistanceSquared(ball.AsVector3(), place) <= (reach + ball.W) * (reach + ball.W);

    internal UnwrappedMesh On(Gpu gpu) => onCard ??= new UnwrappedMesh(gpu, "", corners);
}

/// <summary>A place on a <see cref="Skin"/>, which way it faces, where it lies on the picture, and how much skin there is round it: one hand full is 1.</summary>
public readonly record struct SkinHit(Vector3 Place, Vector3 Normal, Vector2 TexturePlace, float Cover);

/// <summary>A picture on a <see cref="Skin"/>. It lies flat where its middle is, and follows the surface from there.</summary>
public struct Overlay
{
    public Texture Picture;

    /// <summary>Its middle, which way it faces, and where its upper side is; all seen from the whole thing.</summary>
    public Vector3 Place, Normal, Up;

    /// <summary>In metres. A negative width mirrors it.</summary>
    public Vector2 Size;
    public Color Tint;

    /// <summary>From 0, a print, to 1, all light.</summary>
    public float Shine;

    /// <summary>Light round the rim of what it shows; its opacity is the strength. The width is in metres.</summary>
    public Color Glow;
    public float GlowWidth;

    /// <summary>Round the middle; nothing of it lies farther away.</summary>
    public readonly float Reach => Size.Length() / 2 + (Glow.A > 0 ? GlowWidth : 0);
}

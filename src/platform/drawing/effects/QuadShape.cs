using System.Numerics;

namespace Kestrum.Platform;

/// <summary>What a piece of an effect looks like. They all lie on one picture; see <see cref="Shapes"/>.</summary>
public enum QuadShape
{
    /// <summary>Each piece is one of four clouds.</summary>
    Smoke,
    /// <summary>Each piece is one of two tongues.</summary>
    Flame = 4,
    Dot = 6,
    Spark,
    Drop,
    Ring,
    Star,
    Grit,
    /// <summary>For lines and trails: soft at both sides.</summary>
    Line,
    /// <summary>What a tyre leaves.</summary>
    Tread,
    Hexagon,
    Halo,
}

static class QuadShapes
{
    public const int Columns = 4;

    // The neighbours must not shine in.
    const float Rim = 0.004f;

    public static int Variations(this QuadShape shape) => shape switch { QuadShape.Smoke => 4, QuadShape.Flame => 2, _ => 1 };

    /// <summary>Corner and size on the picture.</summary>
    public static Vector4 Cell(this QuadShape shape, int variation = 0)
    {
        int place = (int)shape + variation;
        // What goes on and on must not end at the rim of its cell.
        float along = shape is QuadShape.Line or QuadShape.Tread ? 0.03f : Rim;
        return new Vector4((float)(place % Columns) / Columns + Rim, (float)(place / Columns) / Columns + along, 1f / Columns - 2 * Rim, 1f / Columns - 2 * along);
    }
}
